namespace Korvo.Core.Content;

/// <summary>How urgently content is needed. The members are labels in the catalogue.</summary>
public enum ResourcePriority
{
    Unknown = 0,
    Priority_Low = 1,
    Priority_Medium = 5,
    Priority_High = 10,
}
