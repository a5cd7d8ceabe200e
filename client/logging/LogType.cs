namespace Korvo.Logging;

/// <summary>The importance of a log record.</summary>
[Flags]
public enum LogType
{
    IMPORTANT = 1,
    ERROR = 2,
    GENERAL = 4,
    DEBUG = 8,
}
