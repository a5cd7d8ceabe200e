namespace Korvo.Core.DataProvider;

/// <summary>Marks a member that tools should not suggest for data paths. It can still be used.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IgnoreAttribute : Attribute;
