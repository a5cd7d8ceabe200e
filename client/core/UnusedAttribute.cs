namespace Korvo;

/// <summary>
/// Nothing in the game uses this; or nothing sets it, so that it is null, 0 or false for whoever asks. It stays, because
/// content that is downloaded later may name it. Whoever begins to use or set it takes the mark away.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class UnusedAttribute : Attribute;
