namespace Korvo.ContentBuilder.Tables;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The positions on the map of a campaign. In the tables, they start from the upper left corner, and in the game from
/// the lower left one.
/// </summary>
sealed class CampaignMap
{
    public const int Height = 1080;
    public const int StripWidth = 640;

    /// <summary>The offset from the position of a mission to the centre of its marker.</summary>
    static readonly Vector2 Middle = new(30, 50);

    readonly SourceRow _campaign;

    public CampaignMap(SourceRow campaign, SourceTables tables)
    {
        _campaign = campaign;
        var missions = tables.GetRowsById("missions").Values.Where(x => x.Group == campaign.Id).ToList();
        StoryMissions = missions.FindAll(x => x.GetText("after") == null);
        SideMissions = missions.FindAll(x => x.GetText("after") != null);
        Expeditions = tables
            .GetRowsById("grind-places")
            .Values.Where(x => StoryMissions.Exists(mission => mission.Id == x.GetReference("after", "missions")))
            .ToList();

        ErrandLocations = tables["errand-places"].FindAll(x => x.Group == campaign.Id);
        if (ErrandLocations.Count > 0)
        {
            // Each chain of battles can take place on each map with such places, and uses them in the same order.
            foreach (var chain in tables.GetRowsById("errand-battles").Values.GroupBy(x => x.Group))
                Errands.AddRange(chain.Zip(ErrandLocations));
        }

        AddPaths();
    }

    public string Id => _campaign.Id;
    public int Width => _campaign.GetInt("width");

    /// <summary>The missions on the main path.</summary>
    public List<SourceRow> StoryMissions { get; }

    /// <summary>The missions beside the main path.</summary>
    public List<SourceRow> SideMissions { get; }

    public List<SourceRow> Expeditions { get; }

    /// <summary>On a map without a story, the places of the errands of citizens.</summary>
    public List<SourceRow> ErrandLocations { get; }

    /// <summary>On a map without a story, the battles of errands, each with its place.</summary>
    public List<(SourceRow Battle, SourceRow Stop)> Errands { get; } = [];

    /// <summary>The main path, and one to each expedition. The game draws straight lines to side missions.</summary>
    public List<Spline> Paths { get; } = [];

    void AddPaths()
    {
        SourceRow[] mainStops = [.. StoryMissions, .. ErrandLocations];
        if (mainStops.Length == 0)
            return;

        Vector3 leftEdge = GetPosition(mainStops[0]) with { X = 0 };
        Paths.Add(new([leftEdge, .. mainStops.Select(GetPosition)]));

        foreach (var place in Expeditions)
        {
            Vector3 from = GetPosition(StoryMissions.Find(x => x.Id == place.GetText("after")));
            Vector3 to = GetPosition(place);
            Vector3 way = to - from;
            Vector3 bend = new Vector3(-way.Y, way.X, 0) * 0.12f;
            Paths.Add(new(from, from + way / 2 + bend, to));
        }
    }

    public static Vector3 GetPosition(SourceRow row) => new(row.GetPoint("at").X, Height - row.GetPoint("at").Y, 0);

    public static Vector2 GetMarkerPosition(SourceRow row) => GetPosition(row).AsVector2() - Middle;

    public string GetStripName(int index) => $"map_{Id}_{index}";

    /// <summary>Creates the campaign's entry in the client's "CampaignConfig".</summary>
    public object CreateConfig() =>
        new
        {
            VisualId = Id,
            Name = _campaign.NameKey,
            Description = _campaign.DescriptionKey,
            MapBackgroundColor = _campaign.GetText("ground"),
            MapFx = StoryMissions.Count == 0 ? null : _campaign.RequireContent("map_fx_" + Id, "ui/campaign/fx"),
            MapImages = Enumerable
                .Range(0, Width / StripWidth)
                .Select(i => new { ImageRefference = GetStripName(i), Size = new Vector2(StripWidth, Height) })
                .ToList(),
            MapLinesSettings = new
            {
                ColorCompleted = "#FFE27A",
                ThicknessCompleted = 12,
                ColorUncompleted = "#B7A07F",
                ThicknessUncompleted = 6,
                OutlineColor = "#5B3A1E",
                OutlineThickness = 5,
            },
            CampaignWays = new
            {
                Splines = Paths.Select(way => new { way.Through }).ToList(),
                Missions = StoryMissions
                    .Select(row => CreateMissionPoint(row.Id, row, path: 0))
                    .Concat(Errands.Select(errand => CreateMissionPoint(errand.Battle.Id, errand.Stop, path: 0)))
                    .Concat(Expeditions.Select((row, i) => CreateMissionPoint(row.Id + "_1", row, path: i + 1)))
                    .ToList(),
            },
        };

    object CreateMissionPoint(string id, SourceRow row, int path) =>
        new
        {
            ID = id,
            Position = GetMarkerPosition(row),
            SplineIndex = path,
            // The point of the path that is nearest to the mission, from 0 for its start to 1 for its end.
            Time = Enumerable
                .Range(0, 1001)
                .MinBy(t => Vector3.DistanceSquared(Paths[path].EvaluatePosition(t / 1000f), GetPosition(row))) / 1000f,
        };
}
