/*
 * Fills the game's tables with the townspeople and with the seasons and their weather. Build goes
 * through the citizens, then the seasons, and joins weather to a season by comparing the weather
 * row's group with the season's id. AddCitizen writes each person to the config and the client's
 * table and, depending on two flags, to lists on the server. It relies on Stop to turn the words
 * of a round into places with waiting times. Source errors are raised as complaints on the row,
 * while the entry itself is still added. game.Figures has to be ready before Build runs, as the
 * faces come from it.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.ContentBuilder.Models;

/// <summary>Builds the citizens in the streets, and the seasons and weather of the town.</summary>
static class Streets
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["citizens"])
            AddCitizen(row, game);
        foreach (var season in tables["seasons"])
        {
            // All seasons get a CityStyles row below, and this flag merely selects whose id
            // becomes CurrentCityStyle.
            if (season.Yes("in use"))
                game.Set("CityConfig", "CurrentCityStyle", season.Id);
            // Waypoints are listed for each level up to HallLevel, although addresses are only
            // asked for up to TopLevel. If these were 8 and 5, levels 5 to 8 would share one
            // address. Winter changes apply as soon as the season has a "snow" text, which also
            // names the texture.
            game.Show(
                "CityConfig",
                "CityStyles",
                new
                {
                    StyleId = season.Id,
                    WalkingWaypoints = Enumerable
                        .Range(1, TownPlan.HallLevel)
                        .Select(level => new
                        {
                            Level = level,
                            Data = StreetsStep.AddressOf(Math.Min(level, TownPlan.TopLevel)),
                        }),
                    ApplyWinterModifications = season.Text("snow") != null,
                    SnowTexture = season.Made(season.Text("snow"), "scenes/town", ".svg"),
                    SnowValue = 0.9f,
                    SnowColor = "F4F8FF",
                    TextureTiling = new System.Numerics.Vector2(0.3f),
                    WeatherConfigs = tables["weather"]
                        .Where(row => row.Group == season.Id)
                        .Select(row => new
                        {
                            Weight = row.Number("weight"),
                            DurationTimeMin = row.Seconds("from"),
                            DurationTimeMax = row.Seconds("to"),
                            HideTime = row.Seconds("lingers"),
                            ForceHidePreviousFx = row.Yes("sudden"),
                            FxSpawnData = new[]
                            {
                                new
                                {
                                    // A weather row has no column for its effect: its id is the
                                    // name looked up in scenes/weather. ToList forces the lookup
                                    // now, so that a problem shows up while the season is being
                                    // built.
                                    FxAsset = row.Made(row.Id, "scenes/weather"),
                                    SpawnToCamera = row.Yes("at the camera"),
                                },
                            },
                        })
                        .ToList(),
                }
            );
        }
    }

    static void AddCitizen(Row row, GameTables game)
    {
        // One face is used for every small picture of the citizen. Only FullGrowthIcon differs,
        // and it is derived from the row's id alone.
        string face = game.Figures.FaceOf(row);
        game.Config.CitizenTemplates.Add(
            new()
            {
                Id = row.Id,
                Name = row.NameKey,
                Icon = face,
                IconSmall = face,
                FullGrowthIcon = Stills.FigureOf(row.Id),
            }
        );
        // The order of the words in "round" is the order of the stops. ConvertAll runs at once, so
        // complaints about a stop are raised before the row is added.
        game.Show(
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
                IsCourier = row.Yes("courier"),
                MovementSpeed = row.Decimal("speed", 1),
                CustomPath = new
                {
                    Looped = true,
                    RandomStart = true,
                    Points = row.Words("round").ConvertAll(word => Stop(row, word)),
                },
                CustomAnims = row.Words("gesture")
                    .ConvertAll(trigger => new { Trigger = trigger, StartDelay = new { _min = 1, _max = 3 } }),
            }
        );
        // The server keeps only ids, and needs them apart from the IsCourier value that the client
        // receives. Being a courier does not exclude strolling.
        if (row.Yes("courier"))
            game.Server.Couriers.Add(row.Id);
        if (row.Yes("strolls"))
            game.Server.Strollers.Add(row.Id);
    }

    /// <summary>
    /// Splits a word at the colon into a place and an optional range of seconds. "well:3-8" yields
    /// the name well with _min 3 and _max 8, and "well" alone yields 0 for both.
    /// </summary>
    static object Stop(Row row, string word)
    {
        string[] parts = word.Split(':');
        int from = 0;
        int to = 0;
        if (!TownPlan.Places.ContainsKey(parts[0]))
            row.Complain($"The town has no place \"{parts[0]}\".");
        // The length is tested first, so a word without a colon never reaches parts[1], which
        // would be out of range. Neither check leaves the method, so one word can raise both
        // complaints.
        if (parts.Length > 1 && !Row.TryRange(parts[1], out from, out to))
            row.Complain($"\"{parts[1]}\" is no number of seconds such as 3-8.");
        return new { Name = parts[0], Wait = new { _min = from, _max = to } };
    }
}
