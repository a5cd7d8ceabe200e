/*
 * Translates keys through one switch without state; RaylibInput calls it for each newly pressed
 * key and ignores those that give Key.None.
 */
namespace Korvo.Engine;

using Raylib_cs;

/// <summary>Maps raylib's keys to the engine's.</summary>
internal static class KeyMap
{
    /// <summary>
    /// Ranges are mapped by their distance from the first key: C is 2 after A, so it becomes Key.A
    /// + 2. This needs letters, digits and function keys to be consecutive in both enums. Left and
    /// right variants become one key, so the result cannot be mapped back; RaylibInput therefore
    /// stores raylib's key beside it.
    /// </summary>
    public static Key ToEngineKey(KeyboardKey key) =>
        key switch
        {
            >= KeyboardKey.A and <= KeyboardKey.Z => Key.A + (key - KeyboardKey.A),
            >= KeyboardKey.Zero and <= KeyboardKey.Nine => Key.D0 + (key - KeyboardKey.Zero),
            >= KeyboardKey.F1 and <= KeyboardKey.F12 => Key.F1 + (key - KeyboardKey.F1),
            KeyboardKey.Escape => Key.Escape,
            KeyboardKey.Enter or KeyboardKey.KpEnter => Key.Enter,
            KeyboardKey.Tab => Key.Tab,
            KeyboardKey.Backspace => Key.Backspace,
            KeyboardKey.Delete => Key.Delete,
            KeyboardKey.Left => Key.Left,
            KeyboardKey.Right => Key.Right,
            KeyboardKey.Up => Key.Up,
            KeyboardKey.Down => Key.Down,
            KeyboardKey.Home => Key.Home,
            KeyboardKey.End => Key.End,
            KeyboardKey.PageUp => Key.PageUp,
            KeyboardKey.PageDown => Key.PageDown,
            KeyboardKey.Space => Key.Space,
            KeyboardKey.LeftShift or KeyboardKey.RightShift => Key.Shift,
            KeyboardKey.LeftControl or KeyboardKey.RightControl => Key.Control,
            KeyboardKey.LeftAlt or KeyboardKey.RightAlt => Key.Alt,
            KeyboardKey.Grave => Key.Backquote,
            _ => Key.None,
        };
}
