namespace Korvo;

/// <summary>
/// Marks code that the game itself does not use, or properties that are never set. They are kept because downloaded
/// content may refer to them. Remove the attribute when you start to use the code.
/// </summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class UnusedAttribute : Attribute;
