namespace Korvo.Engine;

/// <summary>Content is missing or damaged; the message can be shown to a person.</summary>
public class ContentException(string message, Exception inner = null) : Exception(message, inner);

/// <summary>Content names something that there is not.</summary>
public sealed class UnknownAddressException(string address)
    : ContentException($"There is no content at the address \"{address}\".");
