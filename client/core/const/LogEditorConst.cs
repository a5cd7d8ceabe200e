namespace Korvo.Const;

/// <summary>The keys of the log filters in a debugging tool.</summary>
[Unused]
public static class LogEditorConst
{
    public const string LOG_TYPES = "log_types";
    public const string LOG_CATEGORIES = "log_categories";
    public const string DISABLED_LOG_TAGS = "disabled_log_tags";
}
