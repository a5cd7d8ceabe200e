namespace Korvo.UI;

using Korvo.Engine;

/// <summary>How far in front a window lies. Each level is also the name of a sorting layer.</summary>
public enum DepthLevels
{
    Background = 0,
    StandardWindow = 10,
    Chat = 20,
    BuildingInfo = 25,
    CurrencyWindow = 50,
    SideMenu = 75,
    PopupWindow = 100,
    Tooltip = 125,
    Overlay = 1000,
}

public static class DepthLevelsExtension
{
    /// <summary>
    /// Sorting layers lie over one another in the order of their declaration, so all are declared before the first is
    /// used.
    /// </summary>
    public static int SortingLayer(this DepthLevels level)
    {
        Names.DeclareSortingLayers(Enum.GetNames<DepthLevels>());
        return Names.SortingLayer(level.ToString());
    }
}
