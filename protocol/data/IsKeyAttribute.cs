namespace Korvo.Core.DataProvider;

/// <summary>Marks the member by whose text a data path picks an element of a list or a map.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IsKeyAttribute : Attribute;
