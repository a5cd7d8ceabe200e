namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// The depth of a window: higher levels are in front. Each level is also the name of a sorting layer.
/// </summary>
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
    /// Returns the sorting layer of a level. All layers are declared before the first one is used, because later
    /// declarations are drawn in front.
    /// </summary>
    public static int SortingLayer(this DepthLevels level)
    {
        LayerNames.DeclareSortingLayers(Enum.GetNames<DepthLevels>());
        return LayerNames.GetSortingLayer(level.ToString());
    }
}
