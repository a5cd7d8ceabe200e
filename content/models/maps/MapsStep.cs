/*
 * Renders the pictures under maps/: strips of each campaign's map, a banner for each mission, and
 * the cards, towers and arena background that other classes draw. Build checks that each campaign
 * has a land, renders the campaigns in parallel and adds the results to the output. RenderCampaign
 * draws a land once and renders it whole for the strips. It then reuses the same triangles for the
 * banners, where GetNearbyCorners selects the surroundings of a place and PoseEnemies adds the
 * figures.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.ContentBuilder.Tables;
using SkiaSharp;

/// <summary>
/// Renders the map of each campaign. From the same landscape, it renders a banner for each mission, with the enemies in
/// it.
/// </summary>
public sealed class MapsStep : IContentStep
{
    const int BannerWidth = 650;
    const int BannerHeight = 282;
    const int Quality = 88;
    /// <summary>
    /// In pixels per metre, like MapLand.Scale, so a banner shows 650 / 33, or about 19.7 metres,
    /// from left to right.
    /// </summary>
    const float BannerScale = 33;
    const float BannerPitch = 20;
    const float MonsterSize = 2.7f;

    /// <summary>
    /// Holds functions because a land collects its mesh, occupied places and random state while it
    /// draws. A new land for each campaign keeps the parallel renderings apart.
    /// </summary>
    static readonly Dictionary<string, Func<MapLand>> Lands = new()
    {
        ["campaign_1_1"] = () => new ValeMap(),
        ["campaign_1_2"] = () => new MarshMap(),
        ["campaign_1_3"] = () => new PeaksMap(),
        ["campaign_1_4"] = () => new CoastMap(),
        ["campaign_daily"] = () => new CommonMap(),
        ["campaign_fair"] = () => new FairMap(),
    };

    public IReadOnlyList<string> Sources { get; } =
    ["tables/campaign/*", "tables/quests/*", LookCatalog.Folder + "*.txt"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var tables = new SourceTables(sources, []);
        var looks = LookCatalog.Read(sources);
        var plans = tables.GetRowsById("campaigns").Values.Select(row => new CampaignMap(row, tables)).ToList();
        // Checked before any rendering, so that the lookup in RenderCampaign finds a land for each
        // campaign.
        if (plans.Find(map => !Lands.ContainsKey(map.Id)) is { } bare)
            throw new Engine.ContentException($"content/models/maps has no land for {bare.Id}.");
        // The queries run only when the loop below enumerates them. Rendering then uses several
        // threads, but AddFile is called from this one alone. The order in which the files arrive
        // is not fixed.
        var cards = ActivityPictures.All.AsParallel().Select(art => (art.Key, art.Value(looks)));
        var pictures = plans.AsParallel().SelectMany(map => RenderCampaign(map, tables, looks)).Concat(cards);
        foreach (var (path, bytes) in pictures)
            output.AddFile($"maps/{path}.jpg", bytes);
        // No extension is added here, so these paths must already include one.
        foreach (var (path, bytes) in TowerPictures.RenderAll().Append(ArenaBackground.Render()))
            output.AddFile("maps/" + path, bytes);
    }

    /// <summary>
    /// Disposes the picture once it is encoded, so the caller must not use it afterwards.
    /// </summary>
    public static byte[] ToJpeg(SKBitmap picture)
    {
        using (picture)
        using (var data = picture.Encode(SKEncodedImageFormat.Jpeg, Quality))
            return data.ToArray();
    }

    public static byte[] ToPng(SKBitmap picture)
    {
        using (picture)
        using (var data = picture.Encode(SKEncodedImageFormat.Png, 100))
            return data.ToArray();
    }

    static IEnumerable<(string Path, byte[] Bytes)> RenderCampaign(
        CampaignMap map,
        SourceTables tables,
        LookCatalog looks
    )
    {
        var land = Lands[map.Id]();
        land.Draw(map);
        // GetNearbyCorners reads the corners in threes, as triangles. This filter keeps that
        // grouping only if the three corners of a triangle either all have a halo or all have
        // none.
        var corners = Array.FindAll(land.m.Corners.ToArray(), corner => corner.HaloSize == 0);
        var whole = new LandscapeRenderer(corners, MapLand.Scale);
        // The strips share the pixels of this picture, so it must outlive them. It is disposed
        // when the enumeration of this iterator ends.
        using var picture = whole.Render(
            MapLand.ToGround(map.Width / 2f, CampaignMap.Height / 2f),
            MapLand.Pitch,
            map.Width,
            CampaignMap.Height
        );
        for (int i = 0; i < map.Width / CampaignMap.StripWidth; i++)
        {
            var strip = new SKBitmap();
            picture.ExtractSubset(
                strip,
                SKRectI.Create(i * CampaignMap.StripWidth, 0, CampaignMap.StripWidth, CampaignMap.Height)
            );
            yield return ($"{map.Id}/{map.GetStripName(i)}", ToJpeg(strip));
        }

        // The first row of a pair names the banner and its fight, the second gives the position.
        // Missions and expeditions are paired with themselves, while errands come with a separate
        // place.
        var ownPlaces = map.StoryMissions.Concat(map.SideMissions).Concat(map.Expeditions).Select(row => (row, row));
        foreach (var (row, at) in ownPlaces.Concat(map.Errands))
        {
            var place = MapLand.ToGround(at);
            var fight = map.Expeditions.Contains(row) ? tables["grinds"].Find(level => level.Group == row.Id) : row;
            var scene = new LandscapeRenderer(
                [.. GetNearbyCorners(place, corners, land.m), .. PoseEnemies(fight, place, looks)],
                BannerScale,
                shadowTolerance: 1.2f
            );
            yield return (
                $"{map.Id}/banner_{row.Id}",
                ToJpeg(scene.Render(place + new Vector3(0, 2.9f, 0), BannerPitch, BannerWidth, BannerHeight))
            );
        }
    }

    /// <summary>Returns the triangles around a place, without the objects in front of it.</summary>
    static List<MeshKit.Corner> GetNearbyCorners(Vector3 place, MeshKit.Corner[] corners, MeshKit land)
    {
        var near = new List<MeshKit.Corner>();
        for (int i = 0; i < corners.Length; i += 3)
        {
            // The first corner decides for the whole triangle. The 15 metres to each side exceed
            // the 9.8 metres that half a banner shows. Z grows towards the camera, so parts whose
            // origin is over 1 metre in front are dropped, while a landmark, about 4.6 metres
            // behind its marker, stays.
            var from = corners[i].Position - place;
            if (
                Math.Abs(from.X) > 15
                || from.Z is < -25 or > 10
                || land.Parts[corners[i].Part].Frame.Translation.Z > place.Z + 1
            )
                continue;
            near.AddRange(corners.AsSpan(i, 3));
        }
        return near;
    }

    /// <summary>
    /// Places one enemy from the last round of a mission on the right and another one on the left. The landmark is
    /// visible between them.
    /// </summary>
    static IEnumerable<MeshKit.Corner> PoseEnemies(SourceRow fight, Vector3 place, LookCatalog looks)
    {
        // For example, "a b/c:2 d!" gives c and d: the text after the last slash, split at spaces,
        // each word cut at the first colon or exclamation mark. A missing fight or an empty last
        // round gives no names.
        string[] names =
        [
            .. (fight?.GetText("enemies") ?? "")
                .Split('/')[^1]
                .Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(word => word.Split(':', '!')[0]),
        ];
        (float X, float Z, float Yaw)[] stands = [(6.4f, 0.9f, -22), (-6.8f, 0.4f, 24)];
        // A single name fills both stands, and names after the second are not used. A name without
        // a look leaves its stand empty. The translation comes last, so that the scale does not
        // multiply the position.
        return stands.SelectMany(
            (stand, i) =>
                names.Length == 0 || looks[names[i % names.Length]] is not { } look
                    ? []
                    : LookPictures.PoseFigure(
                        look,
                        Matrix4x4.CreateScale(MonsterSize)
                            * LookPictures.CreateView(stand.Yaw, 0)
                            * Matrix4x4.CreateTranslation(place + new Vector3(stand.X, 0, stand.Z))
                    )
        );
    }
}
