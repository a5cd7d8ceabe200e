/*
 * LogLogicEngine takes a line's colour from the type, or from the category if the type has only
 * the default colour. It reads both tables by key, so a category or type without an entry throws.
 */
namespace Korvo.Logging;

/// <summary>The masks that let all records pass, and the colours of console lines as hexadecimal RGB.</summary>
public static class LogConst
{
    public const string DEFAULT_TYPE_COLOR = "FFFFFF";
    /// <summary>
    /// The sum of the flags 1 to 32768 in LogCategory, 2^16 - 1. A further flag, 65536, would need
    /// a larger mask.
    /// </summary>
    public const int ALL_LOG_CATEGORIES = 65535;
    /// <summary>
    /// 1 + 2 + 4 + 8, the flags of LogType.
    /// </summary>
    public const int ALL_LOG_TYPES = 15;

    /// <summary>
    /// Letters must be upper case, or the tag pattern of EngineConsole does not match.
    /// </summary>
    public static readonly Dictionary<LogCategory, string> CategoryColor = new()
    {
        [LogCategory.INIT] = "FF9933",
        [LogCategory.TASK_SYSTEM] = "669999",
        [LogCategory.UI] = "52CC29",
        [LogCategory.REMOTE] = "99CCFF",
        [LogCategory.PLAYER_STATE] = "CC6699",
        [LogCategory.HARDWARE] = "666699",
        [LogCategory.BATTLE] = "BAC74A",
        [LogCategory.DATA_VIEW] = "52CC29",
        [LogCategory.RESOURCE_SYSTEM] = "666699",
        [LogCategory.EDITOR] = "FFFF00",
        [LogCategory.SYSTEM] = "FFFF00",
        [LogCategory.PAYMENT] = "666699",
        [LogCategory.SOCIAL] = "FF9933",
        [LogCategory.TUTORIAL] = "163AB4",
        [LogCategory.DESERIALIZATION] = "FFFFFF",
        [LogCategory.NETWORK] = "FFFFFF",
    };

    public static readonly Dictionary<LogType, string> TypeColor = new()
    {
        [LogType.IMPORTANT] = DEFAULT_TYPE_COLOR,
        [LogType.ERROR] = "FF0000",
        [LogType.GENERAL] = DEFAULT_TYPE_COLOR,
        [LogType.DEBUG] = DEFAULT_TYPE_COLOR,
    };
}
