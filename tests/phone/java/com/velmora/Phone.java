package com.velmora;

import static com.velmora.GameRenderer.*;

import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;

/**
 * Loads the library, and an eye that sees what it draws. Does with them what the lines of its input say, answering each
 * with "done".
 */
public final class Phone {
    public static void main(String[] arguments) throws IOException {
        for (String library : arguments) System.load(library);
        BufferedReader input = new BufferedReader(new InputStreamReader(System.in));
        for (String line = input.readLine(); line != null; line = input.readLine()) {
            obey(line.split("\t"));
            System.out.println("done");
        }
        Runtime.getRuntime().halt(0); // as a phone ends a process, with workers still on their way
    }

    private static void obey(String[] words) {
        switch (words[0]) {
            case "folders" -> nativeSetFolders(words[1], words[2]);
            case "surface" -> nativeInit(Integer.parseInt(words[1]), Integer.parseInt(words[2]));
            case "frame" -> nativeFrame();
            case "down" -> nativeTouchesBegan(finger(words[1]), place(words[2]), place(words[3]));
            case "move" -> nativeTouchesMoved(finger(words[1]), place(words[2]), place(words[3]));
            case "up" -> nativeTouchesEnded(finger(words[1]), place(words[2]), place(words[3]));
            case "cancel" -> nativeTouchesCancelled(finger(words[1]));
            case "back" -> nativeBackKey();
            case "type" -> nativeType(words[1]);
            case "backspace" -> nativeBackspace();
            case "background" -> nativeBackground();
            case "foreground" -> nativeForeground();
            case "look" -> look(words[1]);
            case "blunder" -> blunder();
            default -> throw new IllegalArgumentException(words[0]);
        }
    }

    private static void blunder() {
        nativeSetFolders(null, null);
        nativeType(null);
        nativeTouchesBegan(null, place("1"), place("1"));
        nativeTouchesMoved(finger("0"), null, null);
        nativeTouchesEnded(new int[] {0, 1}, place("1"), place("1"));
        nativeTouchesCancelled(null);
    }

    private static native void look(String file);

    private static int[] finger(String id) { return new int[] {Integer.parseInt(id)}; }
    private static float[] place(String pixel) { return new float[] {Float.parseFloat(pixel)}; }
}
