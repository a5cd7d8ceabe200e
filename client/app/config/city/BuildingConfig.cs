namespace Korvo.Settings.Content;

using Korvo.Const;
using Korvo.Engine;

/// <summary>The texts, sounds and icons of a building, and its object for each level and city style.</summary>
public sealed class BuildingConfig : ConfigEntry
{
    public string VisualId;
    public string NameKey;
    public string DescKey;
    public string TutorWidgetDescKey;
    public string VisualPivotPoint;

    [Unused]
    public string BuildingSoundGroupName;

    [Unused]
    public string BuildingSound;
    public EventReference BuildingSoundEvent;
    public EventReference BuildingSnapEvent;
    public ContentReference Icon;

    [Unused]
    public ContentReference BackgroundSmall;

    [Unused]
    public ContentReference BackgroundBig;
    public List<BuildingLevelConfig> LevelsData = [];

    [Unused]
    public int TutorFakeLevel;
    public int HardTutorFakeLevel;
    public int PreHardTutorFakeLevel;

    /// <summary>
    /// Returns the building's object for a level. If the current style has no object, uses the first style.
    /// </summary>
    public ContentReference GetVisualPref(int level, string currentStyle)
    {
        var styles = LevelsData.Find(x => x.Level == level)?.BuildingStyle;
        var style = styles?.Find(x => x.StyleName == currentStyle) ?? styles?.FirstOrDefault();
        return style?.VisualPref;
    }

    public ContentReference GetTutorVisualPref(string currentStyle, TutorialType tutorialStep) =>
        GetVisualPref(
            tutorialStep == TutorialType.Hard ? BuildingLevelConfig.HardTutorial : BuildingLevelConfig.OtherTutorials,
            currentStyle
        );
}

public sealed class BuildingLevelConfig : ConfigEntry
{
    /// <summary>Special levels for the tutorial.</summary>
    public const int HardTutorial = -1,
        OtherTutorials = -2;

    public int Level;
    public List<BuildingStyleConfig> BuildingStyle = [];
}

public sealed class BuildingStyleConfig : ConfigEntry
{
    public string StyleName;
    public ContentReference VisualPref;
}
