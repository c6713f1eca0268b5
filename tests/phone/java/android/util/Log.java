package android.util;

/** The phone's log, as far as the game writes to it. */
public final class Log {
    public static int v(String tag, String text) { return write("V", tag, text); }
    public static int d(String tag, String text) { return write("D", tag, text); }
    public static int i(String tag, String text) { return write("I", tag, text); }
    public static int w(String tag, String text) { return write("W", tag, text); }
    public static int e(String tag, String text) { return write("E", tag, text); }

    private static int write(String level, String tag, String text) {
        System.out.println(level + "/" + tag + ": " + text);
        return text.length();
    }
}
