namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.ContentBuilder.Models;
using Newtonsoft.Json.Linq;

/// <summary>
/// Checks everything that a building needs outside its row. The game silently ignores what is missing, so the build
/// reports all of it at once.
/// </summary>
static class BuildingCheck
{
    const string CityScene = "scenes/Scene_City_View.xml";
    const string CameraPoints = "scenes/CityCameraPoints.xml";
    const string CameraSettings = "config/start/CameraSettings.json";
    const string HousesGraph = "graphs/MainGraph/houses.graph";

    public static void Check(SourceRow building, SourceTables tables)
    {
        string id = building.Id;
        var content = tables.Content;
        var levels = tables["building-levels"].FindAll(level => level.Group == id);
        Require(levels.Count > 0, $"It has no levels. Add \"== {id}\" and its levels to building-levels.txt.");
        Require(IsDeclared(id), "Nothing can name it. Add it to protocol/const/HousesConst.cs.");
        Require(
            content.ReadFile(CityScene).Contains($"\"{id}_pivot\""),
            $"It stands nowhere. Add \"{id}_pivot\" to {content.FindLastLineLocation(CityScene, "_pivot\"")}."
        );
        // Buildings that grow with another one are only ground, which players cannot open.
        if (building.GetText("grows with") != null)
            return;

        var site = Array.Find(TownPlan.Sites, site => id == "house_" + site.Name);
        Require(site != null, "Nothing draws it. Add it to Sites in content/models/town/TownPlan.cs.");
        foreach (var level in levels.Where(level => level.GetInt("level") > site?.MaxLevel))
            level.ReportError(
                "Nothing draws this level. content/models/town/TownPlan.cs says how far each house goes."
            );
        Require(
            content.Messages.Contains(id),
            $"No tap opens it. Add \"{id} > BaseBuildingScreenNode\" to {content.FindLastLineLocation(HousesGraph, "> Base")}."
        );
        Require(
            HasCamera(id, content),
            "No camera looks at it. It needs a point in client/app/config/ui/CameraPointType.cs, "
                + $"its place in {content.FindLastLineLocation(CameraPoints, "point=")}, and a mention in both lists of content/{CameraSettings}."
        );
        if (!building.GetBool("crafts"))
            return;
        Require(tables["masters"].Exists(master => master.Id == id), "It has no master. Add him to masters.txt.");
        Require(
            tables["recipes"].Exists(recipe => recipe.Group == id),
            $"Nothing is made in it. Add \"== {id}\" and its recipes to recipes.txt."
        );
        Require(
            HousesConst.CraftTabs.Contains(id),
            "Its tab has no place. Add it to CraftTabs in protocol/const/HousesConst.cs."
        );

        void Require(bool condition, string message)
        {
            if (!condition)
                building.ReportError(message);
        }
    }

    static bool IsDeclared(string building) =>
        typeof(HousesConst).GetFields().Any(field => field.IsLiteral && building.Equals(field.GetValue(null)));

    static bool HasCamera(string building, ContentIndex content)
    {
        var camera = JObject.Parse(content.ReadFile(CameraSettings));
        var shown = camera["CameraHouseDatas"].FirstOrDefault(entry => (string)entry["HouseType"] == building);
        string point = (string)shown?["PointType"];
        return camera["BuildingsRing"].Values<string>().Contains(point)
            && content.ReadFile(CameraPoints).Contains($"point=\"{point}\"");
    }
}
