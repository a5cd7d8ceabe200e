namespace Korvo.ContentBuilder.Tables;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// The positions on the map of a campaign. In the tables, they start from the upper left corner, and in the game from
/// the lower left one.
/// </summary>
sealed class MapPlan
{
    public const int Height = 1080;
    public const int StripWidth = 640;

    /// <summary>The offset from the position of a mission to the centre of its marker.</summary>
    static readonly Vector2 Middle = new(30, 50);

    readonly Row _campaign;

    public MapPlan(Row campaign, TableFolder tables)
    {
        _campaign = campaign;
        var missions = tables.ById("missions").Values.Where(x => x.Group == campaign.Id).ToList();
        Story = missions.FindAll(x => x.Text("after") == null);
        Sides = missions.FindAll(x => x.Text("after") != null);
        Places = tables
            .ById("grind-places")
            .Values.Where(x => Story.Exists(mission => mission.Id == x.Reference("after", "missions")))
            .ToList();
        Stops = tables["errand-places"].FindAll(x => x.Group == campaign.Id);
        if (Stops.Count > 0)
            foreach (var chain in tables.ById("errand-battles").Values.GroupBy(x => x.Group))
                Errands.AddRange(chain.Zip(Stops));
        Row[] main = [.. Story, .. Stops];
        if (main.Length == 0)
            return;
        Ways.Add(new([At(main[0]) with { X = 0 }, .. main.Select(At)]));
        foreach (var place in Places)
        {
            Vector3 from = At(Story.Find(x => x.Id == place.Text("after")));
            Vector3 to = At(place);
            Vector3 way = to - from;
            Ways.Add(new(from, from + way / 2 + new Vector3(-way.Y, way.X, 0) * 0.12f, to));
        }
    }

    public string Id => _campaign.Id;
    public int Width => _campaign.Number("width");

    /// <summary>The missions on the main path.</summary>
    public List<Row> Story { get; }

    /// <summary>The missions beside the main path.</summary>
    public List<Row> Sides { get; }

    public List<Row> Places { get; }

    /// <summary>On a map without a story, the places of the errands of citizens.</summary>
    public List<Row> Stops { get; }

    /// <summary>On a map without a story, the battles of errands, each with its place.</summary>
    public List<(Row Battle, Row Stop)> Errands { get; } = [];

    /// <summary>The main path, and one to each expedition. The game draws straight lines to side missions.</summary>
    public List<Spline> Ways { get; } = [];

    public static Vector3 At(Row row) => new(row.Point("at").X, Height - row.Point("at").Y, 0);

    public static Vector2 Marker(Row row) => At(row).AsVector2() - Middle;

    public string Strip(int index) => $"map_{Id}_{index}";

    /// <summary>Creates the campaign's entry in the client's "CampaignConfig".</summary>
    public object Look() =>
        new
        {
            VisualId = Id,
            Name = _campaign.NameKey,
            Description = _campaign.TextKey,
            MapBackgroundColor = _campaign.Text("ground"),
            MapFx = Story.Count == 0 ? null : _campaign.Made("map_fx_" + Id, "ui/campaign/fx"),
            MapImages = Enumerable
                .Range(0, Width / StripWidth)
                .Select(i => new { ImageRefference = Strip(i), Size = new Vector2(StripWidth, Height) })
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
                Splines = Ways.Select(way => new { way.Through }).ToList(),
                Missions = Story
                    .Select(row => Place(row.Id, row, 0))
                    .Concat(Errands.Select(errand => Place(errand.Battle.Id, errand.Stop, 0)))
                    .Concat(Places.Select((row, i) => Place(row.Id + "_1", row, i + 1)))
                    .ToList(),
            },
        };

    object Place(string id, Row row, int way) =>
        new
        {
            ID = id,
            Position = Marker(row),
            SplineIndex = way,
            Time = Enumerable
                .Range(0, 1001)
                .MinBy(t => Vector3.DistanceSquared(Ways[way].EvaluatePosition(t / 1000f), At(row))) / 1000f,
        };
}
