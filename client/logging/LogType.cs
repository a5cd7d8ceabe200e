namespace Korvo.Logging;

/// <summary>How much attention a log record wants.</summary>
[Flags]
public enum LogType
{
    IMPORTANT = 1,
    ERROR = 2,
    GENERAL = 4,
    DEBUG = 8,
}
