#pragma once

/// Tells the player what a sale of cards has brought, or why it has failed.
void reportSale();
