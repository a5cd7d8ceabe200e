/*
 * Looks for everything a building depends on in other tables, constants, the town plan and the
 * content files, and complains on the building's row about what is absent. Check goes from the
 * general to the special: a building that grows with another one leaves after the first few needs,
 * and one that does not craft leaves before the last ones. Need turns each failed condition into a
 * complaint, while IsKnown and IsSeen work out the conditions that need several steps.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.ContentBuilder.Models;
using Newtonsoft.Json.Linq;

/// <summary>
/// Checks everything that a building needs outside its row. The game silently ignores what is missing, so the build
/// reports all of it at once.
/// </summary>
static class BuildingNeeds
{
    const string Scene = "scenes/Scene_City_View.xml";
    const string CameraPoints = "scenes/CityCameraPoints.xml";
    const string Camera = "config/start/CameraSettings.json";
    const string Ways = "graphs/MainGraph/houses.graph";

    public static void Check(Row building, TableFolder tables)
    {
        string id = building.Id;
        var around = tables.Surroundings;
        var levels = tables["building-levels"].FindAll(level => level.Group == id);
        Need(levels.Count > 0, $"It has no levels. Add \"== {id}\" and its levels to building-levels.txt.");
        Need(IsKnown(id), "Nothing can name it. Add it to protocol/const/HousesConst.cs.");
        // The scene is searched as plain text and not parsed, so the name must appear there in
        // double quotes exactly as written here.
        Need(
            around.Read(Scene).Contains($"\"{id}_pivot\""),
            $"It stands nowhere. Add \"{id}_pivot\" to {around.LastPlace(Scene, "_pivot\"")}."
        );
        // Buildings that grow with another one are only ground, which players cannot open.
        if (building.Text("grows with") != null)
            return;

        // The prefix "house_" is added to the site's name for the comparison, so a building whose
        // id lacks it finds no site.
        var site = Array.Find(TownPlan.Sites, site => id == "house_" + site.Name);
        Need(site != null, "Nothing draws it. Add it to Sites in content/models/town/TownPlan.cs.");
        // Levels up to and including Top are fine: with a Top of 4, level 5 is the first to get a
        // complaint. If there is no site, no level is compared, and the complaint above stands
        // alone.
        foreach (var level in levels.Where(level => level.Number("level") > site?.Top))
            level.Complain("Nothing draws this level. content/models/town/TownPlan.cs says how far each house goes.");
        Need(
            around.Messages.Contains(id),
            $"No tap opens it. Add \"{id} > BaseBuildingScreenNode\" to {around.LastPlace(Ways, "> Base")}."
        );
        Need(
            IsSeen(id, around),
            "No camera looks at it. It needs a point in client/app/config/ui/CameraPointType.cs, "
                + $"its place in {around.LastPlace(CameraPoints, "point=")}, and a mention in both lists of content/{Camera}."
        );
        // Masters share the id of their building, while recipes name it as their group.
        if (!building.Yes("crafts"))
            return;
        Need(tables["masters"].Exists(master => master.Id == id), "It has no master. Add him to masters.txt.");
        Need(
            tables["recipes"].Exists(recipe => recipe.Group == id),
            $"Nothing is made in it. Add \"== {id}\" and its recipes to recipes.txt."
        );
        Need(
            HousesConst.CraftTabs.Contains(id),
            "Its tab has no place. Add it to CraftTabs in protocol/const/HousesConst.cs."
        );

        // A failed need does not end the check, so later ones must cope with what is missing, as
        // the levels do with a site that is null.
        void Need(bool isThere, string otherwise)
        {
            if (!isThere)
                building.Complain(otherwise);
        }
    }

    /// <summary>
    /// Reflection finds new constants by itself, so this needs no list of buildings. Constants of
    /// other types than string are never equal to the id.
    /// </summary>
    static bool IsKnown(string building) =>
        typeof(HousesConst).GetFields().Any(field => field.IsLiteral && building.Equals(field.GetValue(null)));

    static bool IsSeen(string building, Surroundings around)
    {
        var camera = JObject.Parse(around.Read(Camera));
        // The settings tie the id to a point, and from here on only the name of the point is used.
        // It is null if the building has no entry.
        var shown = camera["CameraHouseDatas"].FirstOrDefault(entry => (string)entry["HouseType"] == building);
        string point = (string)shown?["PointType"];
        // Both are needed: a point in the ring without a position in the scene file does not pass,
        // nor does one with a position that the ring leaves out.
        return camera["BuildingsRing"].Values<string>().Contains(point)
            && around.Read(CameraPoints).Contains($"point=\"{point}\"");
    }
}
