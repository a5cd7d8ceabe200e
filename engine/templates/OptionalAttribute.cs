namespace Korvo.Engine;

/// <summary>
/// Marks a reference that templates may leave empty. Without it, the content check reports an error if neither the
/// template nor any code sets the reference.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OptionalAttribute : Attribute;
