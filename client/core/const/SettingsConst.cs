namespace Korvo.Const;

/// <summary>The frame rates for the graphics settings.</summary>
[Unused]
public static class SettingsConst
{
    public const int GENERAL_FPS = 31;
    public const int HIGH_FPS = 60;
    public const int LOW_FPS = 6;
}
