namespace Korvo.Engine;

/// <summary>Marks the methods through which services are injected, or the constructor to use.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Constructor, Inherited = false)]
public sealed class InjectAttribute : Attribute;
