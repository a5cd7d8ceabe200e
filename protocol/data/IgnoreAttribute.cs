namespace Korvo.Core.DataProvider;

/// <summary>Marks a member that tools should not offer for data paths; it can still be read.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IgnoreAttribute : Attribute;
