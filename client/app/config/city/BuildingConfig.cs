namespace Korvo.Settings.Content;

using Korvo.Const;
using Korvo.Engine;

/// <summary>One kind of building: its texts, sounds and pictures, and its object for each level and style.</summary>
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
    /// The building's object at a level; a style without one of its own gets that of the first style.
    /// </summary>
    public ContentReference GetVisualPref(int level, string currentStyle)
    {
        var styles = LevelsData.Find(x => x.Level == level)?.BuildingStyle;
        return (styles?.Find(x => x.StyleName == currentStyle) ?? styles?.FirstOrDefault())?.VisualPref;
    }

    public ContentReference GetTutorVisualPref(string currentStyle, TutorialType tutorialStep) =>
        GetVisualPref(
            tutorialStep == TutorialType.Hard ? BuildingLevelConfig.HardTutorial : BuildingLevelConfig.OtherTutorials,
            currentStyle
        );
}

/// <summary>The objects of a building at one level.</summary>
public sealed class BuildingLevelConfig : ConfigEntry
{
    /// <summary>Levels that stand for the steps of the tutorial.</summary>
    public const int HardTutorial = -1,
        OtherTutorials = -2;

    public int Level;
    public List<BuildingStyleConfig> BuildingStyle = [];
}

/// <summary>The object of a building in one style of the city.</summary>
public sealed class BuildingStyleConfig : ConfigEntry
{
    public string StyleName;
    public ContentReference VisualPref;
}
