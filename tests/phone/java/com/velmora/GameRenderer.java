package com.velmora;

/** The library's side of an Android application: what it calls, and what it is told. */
final class GameRenderer {
    static native void nativeSetFolders(String assets, String writable);
    static native void nativeInit(int width, int height);
    static native void nativeFrame();
    static native void nativeTouchesBegan(int[] ids, float[] xs, float[] ys);
    static native void nativeTouchesMoved(int[] ids, float[] xs, float[] ys);
    static native void nativeTouchesEnded(int[] ids, float[] xs, float[] ys);
    static native void nativeTouchesCancelled(int[] ids);
    static native void nativeBackKey();
    static native void nativeType(String text);
    static native void nativeBackspace();
    static native void nativeBackground();
    static native void nativeForeground();

    static void showKeyboard() { System.out.println("keyboard shown"); }
    static void hideKeyboard() { System.out.println("keyboard hidden"); }
    static void onGameEnded() { System.out.println("game ended"); }
}
