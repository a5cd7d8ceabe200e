namespace Korvo.Logging;

/// <summary>The subject of a log record. Each record has exactly one category.</summary>
[Flags]
public enum LogCategory
{
    INIT = 1,
    TASK_SYSTEM = 2,
    UI = 4,
    REMOTE = 8,
    PLAYER_STATE = 16,
    HARDWARE = 32,
    BATTLE = 64,
    DATA_VIEW = 128,
    RESOURCE_SYSTEM = 256,
    EDITOR = 512,
    SYSTEM = 1024,
    PAYMENT = 2048,
    SOCIAL = 4096,
    TUTORIAL = 8192,
    DESERIALIZATION = 16384,
    NETWORK = 32768,
}
