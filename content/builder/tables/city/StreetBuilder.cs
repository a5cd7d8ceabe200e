/*
 * Fills the game's tables with the people walking in the town and with its seasons and weather.
 * Build handles all citizens first, then adds one CityStyles row per season, into which it nests
 * the weather rows whose group is that season's id. AddCitizen spreads one source row over the
 * shared config, the client's table and the server's lists, and CreateWaypoint turns each word of
 * a citizen's round into a stop. Problems in the source are reported on the row concerned, and the
 * code then carries on with what it has. Portraits come from game.Appearance, which must therefore
 * be set before Build is called.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;

/// <summary>Builds the citizens in the streets, and the seasons and weather of the town.</summary>
static class StreetBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["citizens"])
            AddCitizen(row, game);
        foreach (var season in tables["seasons"])
        {
            // The flag only decides whether this id is also written as the current style. The
            // CityStyles row below is added for every season, in use or not.
            if (season.GetBool("in use"))
                game.SetClientValue("CityConfig", "CurrentCityStyle", season.Id);
            // Each hall level needs its own waypoint entry, but the level used for the address is
            // capped at MaxTownLevel. With a cap of 5 and a hall maximum of 8, levels 6 to 8 would
            // all use the address of level 5.
            game.AddClientRow(
                "CityConfig",
                "CityStyles",
                new
                {
                    StyleId = season.Id,
                    WalkingWaypoints = Enumerable
                        .Range(1, TownPlan.MaxHallLevel)
                        .Select(level => new
                        {
                            Level = level,
                            Data = StreetsStep.GetAddress(Math.Min(level, TownPlan.MaxTownLevel)),
                        }),
                    ApplyWinterModifications = season.GetText("snow") != null,
                    SnowTexture = season.RequireContent(season.GetText("snow"), "scenes/town", ".svg"),
                    SnowValue = 0.9f,
                    SnowColor = "F4F8FF",
                    TextureTiling = new System.Numerics.Vector2(0.3f),
                    WeatherConfigs = tables["weather"]
                        .Where(row => row.Group == season.Id)
                        .Select(row => new
                        {
                            Weight = row.GetInt("weight"),
                            DurationTimeMin = row.GetSeconds("from"),
                            DurationTimeMax = row.GetSeconds("to"),
                            HideTime = row.GetSeconds("lingers"),
                            ForceHidePreviousFx = row.GetBool("sudden"),
                            FxSpawnData = new[]
                            {
                                new
                                {
                                    // The effect is looked up by the weather row's own id, so
                                    // renaming a row means renaming its content too. The ToList
                                    // below makes these lookups run during Build and not when the
                                    // row is read later.
                                    FxAsset = row.RequireContent(row.Id, "scenes/weather"),
                                    SpawnToCamera = row.GetBool("at the camera"),
                                },
                            },
                        })
                        .ToList(),
                }
            );
        }
    }

    static void AddCitizen(SourceRow row, GameTables game)
    {
        string face = game.Appearance.GetPortrait(row);
        game.Config.CitizenTemplates.Add(
            new()
            {
                Id = row.Id,
                Name = row.NameKey,
                Icon = face,
                IconSmall = face,
                FullGrowthIcon = LookPictures.GetFigureName(row.Id),
            }
        );
        game.AddClientRow(
            "CitizensConfig",
            "Citizens",
            new
            {
                row.Id,
                Name = row.NameKey,
                Icon = face,
                IconSmall = face,
                IconSmallWithoutBorder = face,
                BubleIcon = face,
                UnitVisualId = row.Id,
                IsCourier = row.GetBool("courier"),
                MovementSpeed = row.GetFloat("speed", 1),
                CustomPath = new
                {
                    Looped = true,
                    RandomStart = true,
                    Points = row.GetWords("round").ConvertAll(word => CreateWaypoint(row, word)),
                },
                CustomAnims = row.GetWords("gesture")
                    .ConvertAll(trigger => new { Trigger = trigger, StartDelay = new { _min = 1, _max = 3 } }),
            }
        );
        // The two flags are independent, so a citizen may be in both lists, one or neither. The
        // courier flag is also in the client row above, and the two must agree.
        if (row.GetBool("courier"))
            game.Server.Couriers.Add(row.Id);
        if (row.GetBool("strolls"))
            game.Server.Strollers.Add(row.Id);
    }

    /// <summary>
    /// Reads one stop written as "place" or "place:from-to". With a known place, "market:3-8" gives
    /// the name market and a wait of 3 to 8, while plain "market" gives a wait of 0 to 0.
    /// </summary>
    static object CreateWaypoint(SourceRow row, string word)
    {
        string[] parts = word.Split(':');
        // Both start at 0 because the range is only parsed when there is a second part, and the
        // waypoint below needs values either way.
        int from = 0;
        int to = 0;
        if (!TownPlan.Places.ContainsKey(parts[0]))
            row.ReportError($"There is no place \"{parts[0]}\" in the town.");
        if (parts.Length > 1 && !SourceRow.TryParseRange(parts[1], out from, out to))
            row.ReportError($"\"{parts[1]}\" should be a number of seconds such as 3-8.");
        return new { Name = parts[0], Wait = new { _min = from, _max = to } };
    }
}
