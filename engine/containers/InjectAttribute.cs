namespace Korvo.Engine;

/// <summary>Marks methods through which services are injected, or one of several constructors.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Constructor, Inherited = false)]
public sealed class InjectAttribute : Attribute;
