namespace Korvo.Engine;

/// <summary>
/// Marks the methods through which a container hands an object its services, and the constructor to use where there are
/// several.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Constructor, Inherited = false)]
public sealed class InjectAttribute : Attribute;
