/*
 * Compares a building's row with the other tables, the constants, the town plan and the client's
 * content files, and reports each gap on the row together with the place to mend it. Check runs in
 * three stages: what all buildings need, what those that players can open need, and what those
 * that craft need. It returns early when a later stage does not apply. IsDeclared and HasCamera
 * answer the two questions that take more than one lookup.
 */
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
        Require(IsDeclared(id), "It has no constant. Add one to protocol/const/HousesConst.cs.");
        // The quotes belong to the search, so the pivot of a building whose longer id ends in this
        // one does not count.
        Require(
            content.ReadFile(CityScene).Contains($"\"{id}_pivot\""),
            $"It has no place in the town. Add \"{id}_pivot\" to {content.FindLastLineLocation(CityScene, "_pivot\"")}."
        );
        // Buildings that grow with another one are only ground, which players cannot open.
        if (building.GetText("grows with") != null)
            return;

        // A site is named without the prefix: the site "inn" belongs to the building "house_inn".
        var site = Array.Find(TownPlan.Sites, site => id == "house_" + site.Name);
        Require(site != null, "It has no model. Add it to Sites in content/models/town/TownPlan.cs.");
        // With a MaxLevel of 3, levels 4 and 5 are each reported on their own row. Without a site
        // the comparison with null is false, so the missing model is reported only once.
        foreach (var level in levels.Where(level => level.GetInt("level") > site?.MaxLevel))
            level.ReportError(
                "This level has no model. Raise MaxLevel of the site in content/models/town/TownPlan.cs."
            );
        Require(
            content.NavigationMessages.Contains(id),
            $"Tapping it does not open anything. Add \"{id} > BaseBuildingScreenNode\" to {content.FindLastLineLocation(HousesGraph, "> Base")}."
        );
        Require(
            HasCamera(id, content),
            "It has no camera point. Add one to client/app/config/ui/CameraPointType.cs, "
                + $"its position to {content.FindLastLineLocation(CameraPoints, "point=")}, and its name to both lists in content/{CameraSettings}."
        );
        if (!building.GetBool("crafts"))
            return;
        Require(tables["masters"].Exists(master => master.Id == id), "It has no master. Add one to masters.txt.");
        Require(
            tables["recipes"].Exists(recipe => recipe.Group == id),
            $"It has no recipes. Add \"== {id}\" and its recipes to recipes.txt."
        );
        Require(
            HousesConst.CraftTabs.Contains(id),
            "It has no tab for crafting. Add it to CraftTabs in protocol/const/HousesConst.cs."
        );

        // It reports and carries on, so one build shows all gaps of a stage. The messages are put
        // together before the call, so the files they search are read even if the condition holds.
        void Require(bool condition, string message)
        {
            if (!condition)
                building.ReportError(message);
        }
    }

    /// <summary>
    /// The value of a constant has to equal the id, and its name does not matter. Only constants
    /// count, so a static readonly field with the same value is not enough.
    /// </summary>
    static bool IsDeclared(string building) =>
        typeof(HousesConst).GetFields().Any(field => field.IsLiteral && building.Equals(field.GetValue(null)));

    static bool HasCamera(string building, ContentIndex content)
    {
        var settings = JObject.Parse(content.ReadFile(CameraSettings));
        // The building leads to a camera point, and the point must be in the ring and have a
        // position. A building without an entry has a null point, which the lines below accept as
        // a value to search for.
        var camera = settings["CameraHouseDatas"].FirstOrDefault(entry => (string)entry["HouseType"] == building);
        string point = (string)camera?["PointType"];
        // The player can also move from building to building with arrows, in the order of this list.
        bool isInRing = settings["BuildingsRing"].Values<string>().Contains(point);
        bool hasPosition = content.ReadFile(CameraPoints).Contains($"point=\"{point}\"");
        return isInRing && hasPosition;
    }
}
