namespace Korvo.App;

/// <summary>All settings for players and developers. The names are stored, so do not change them.</summary>
public enum ClientSettingType
{
    /// <summary>If true, there are 60 frames per second, otherwise 31.</summary>
    FrameRateLimit = 0,

    GraphicsLevel = 1,
    HideDebugInfo = 2,
    PostProcessing = 3,
    DebugBattle = 4,
    StepBattle = 5,
    Language = 6,
    SendStatistic = 7,
    AudioMaster = 8,
    AudioMusic = 9,
    AudioSFX = 10,
    HideDamage = 11,
    UseAltCDD = 12,
    CustomRegion = 13,
    CustomHostAddress = 14,
    VSync = 15,
    DebugLowFPS = 16,
}
