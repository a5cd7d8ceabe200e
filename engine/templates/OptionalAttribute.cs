namespace Korvo.Engine;

/// <summary>
/// Templates may leave this empty. Without the mark, the check of content demands every reference that no code ever
/// sets.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OptionalAttribute : Attribute;
