namespace Korvo.Workshop;

/// <summary>Thrown when a session cannot continue. The message can end with a list of what is on the screen.</summary>
public sealed class PlayException(string sentence, string screen = null)
    : Exception(screen == null ? sentence : $"{sentence}\n{screen}");
