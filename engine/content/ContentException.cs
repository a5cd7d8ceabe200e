namespace Korvo.Engine;

/// <summary>Thrown if content is missing or damaged. The message is written for the player.</summary>
public class ContentException(string message, Exception inner = null) : Exception(message, inner);

/// <summary>Thrown if there is no content at the requested address.</summary>
public sealed class UnknownAddressException(string address)
    : ContentException($"There is no content at the address \"{address}\".");
