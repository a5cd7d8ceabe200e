namespace Korvo;

/// <summary>
/// Nothing in the game uses this. It stays on purpose; whoever begins to use it takes the mark away.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class UnusedAttribute : Attribute;
