namespace Korvo.Core.DataProvider;

/// <summary>Marks the member whose value selects an element of a list or dictionary in a data path.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IsKeyAttribute : Attribute;
