namespace Korvo.Workshop;

/// <summary>
/// Says in a plain sentence why a session through the game cannot go on; what is on the screen may follow below it.
/// </summary>
public sealed class PlayException(string sentence, string screen = null)
    : Exception(screen == null ? sentence : $"{sentence}\n{screen}");
