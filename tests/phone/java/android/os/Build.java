package android.os;

/** The names of the phone that the tests play. */
public final class Build {
    public static final String BRAND = "Lantern";
    public static final String DEVICE = "firefly";
    public static final String MODEL = "萤火 7";
}
