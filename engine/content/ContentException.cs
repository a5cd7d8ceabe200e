namespace Korvo.Engine;

/// <summary>Content is missing or damaged; the message can be shown to a person.</summary>
public sealed class ContentException(string message, Exception inner = null) : Exception(message, inner);
