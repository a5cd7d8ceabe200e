namespace Korvo.Const;

/// <summary>How long, in seconds, a popup stays away after "do not show again".</summary>
public static class TimeoutedPopupsConst
{
    /// <summary>From this price in rubies on, the player is asked in any case.</summary>
    public const int USE_RUBY_IGNORE_TIMEOUT_THRESHOLD = 50;
    public const int BASE_TIMEOUT = 86400;
    public const int TWO_WEEKS_TIMEOUT = 1209600;
}
