namespace Korvo.UI;

/// <summary>The menu paths under which editing tools list the data views.</summary>
public static class DataViewerConst
{
    public const string DATA_VIEW_MENU_PATH = "DataViewer/";

    [Unused]
    public const string DATA_VIEW_MENU_HELPER_PATH = "DataViewer/Helpers/";

    [Unused]
    public const string DATA_VIEW_MENU_DATA_VIEWS_PATH = "DataViewer/Data View/";

    [Unused]
    public static string GetDataViewMenuPath(string componentName) => DATA_VIEW_MENU_PATH + componentName;
}
