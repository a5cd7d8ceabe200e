namespace Korvo.Const;

/// <summary>How long a popup stays hidden after "do not show again", in seconds.</summary>
public static class TimeoutedPopupsConst
{
    /// <summary>From this price in rubies, the popup is always shown.</summary>
    public const int USE_RUBY_IGNORE_TIMEOUT_THRESHOLD = 50;
    public const int BASE_TIMEOUT = 86400;
    public const int TWO_WEEKS_TIMEOUT = 1209600;
}
