/*
 * Build first writes the terrain templates, then draws the houses in parallel and writes a
 * template and a picture for each. One drawn model serves both: CreateTemplate reads its corners,
 * parts and marks, and RenderPicture gets the same corners. The parallel part only returns values,
 * and the files are added afterwards in one ordinary loop, so ContentOutput is not called from
 * several threads here.
 */
namespace Korvo.ContentBuilder.Models;

using static System.FormattableString;

/// <summary>
/// Writes a template and a picture for each house at each level. The template puts the model of the house into
/// content/scenes/town/House.xml.
/// </summary>
public sealed class HousesStep : IContentStep
{
    const int PictureSize = 192;

    /// <summary>
    /// Empty because the models are drawn by code; Build does not read its sources argument.
    /// </summary>
    public IReadOnlyList<string> Sources { get; } = [];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        // Hall levels outside the range of town levels reuse the nearest terrain, so level 0 gets
        // terrain 1.
        for (int level = 0; level <= TownPlan.MaxHallLevel; level++)
            output.AddFile(
                $"town/house_terrain_{level}.xml",
                $"<Terrain><terrain_model_{Math.Clamp(level, 1, TownPlan.MaxTownLevel)}/></Terrain>"
            );

        var houses = TownPlan
            .Sites.SelectMany(site => Enumerable.Range(0, site.MaxLevel + 1), (site, level) => (site, level))
            .AsParallel()
            .Select(house =>
            {
                // This runs on several threads at once, so drawing a house must not change shared
                // state. Results may arrive in any order, which is harmless as the file names
                // contain site and level.
                var m = TownModels.Draw(house.site, house.level);
                // Halos are left out, as they would otherwise count towards the height and appear
                // in the picture.
                var corners = m.Corners.ToArray().Where(corner => corner.HaloSize == 0).ToArray();
                return (
                    Id: $"house_{house.site.Name}_{house.level}",
                    Template: CreateTemplate(house.site, house.level, corners, m),
                    Picture: RenderPicture(corners)
                );
            });
        foreach (var (id, template, picture) in houses)
        {
            output.AddFile($"town/{id}.xml", template);
            output.AddFile($"town/picture_{id}.png", picture);
        }
    }

    /// <summary>
    /// The height is that of the corner nine tenths of the way up the sorted list, index 900 of
    /// 1000. A model without corners makes ElementAt throw.
    /// </summary>
    static string CreateTemplate(TownPlan.Site site, int level, MeshKit.Corner[] corners, MeshKit m)
    {
        // Spires and flags do not receive taps, so that players can tap the house behind them.
        float height = corners.Select(corner => corner.Position.Y).Order().ElementAt(corners.Length * 9 / 10);
        float side = site.Width / 2 - 0.1f;
        string model = $"<{site.Name}_model_{level}/>";
        // Only the first rotating part is played. If its name is null, the pattern fails and the
        // model stays unwrapped.
        if (m.Parts.FirstOrDefault(part => part.IsRotating).Name is { } wheel)
            model = $"""<ClipPlayer at="0 0 0" clips="{wheel}" playsAtStart="yes">{model}</ClipPlayer>""";
        // Other marks, such as smoke, are filtered out before numbering. The number keeps ids
        // unique when a kind occurs twice, and turns the animals to -50, 60, 170 degrees and so
        // on.
        var animals = m
            .Marks.Where(mark => Animals.Kinds.Contains(mark.Name))
            .Select((mark, i) => (Id: mark.Name + i, Kind: mark.Name.ToLowerInvariant(), mark.At, Turn: i * 110 - 50))
            .ToArray();
        // Invariant keeps the decimal point whatever the culture of the build machine; a decimal
        // comma would change the numbers.
        string models = string.Concat(
            animals.Select(animal =>
                Invariant(
                    $"""
                    <TownAnimal name="{animal.Id}" at="{animal.At.X:0.##} {animal.At.Y:0.##} {animal.At.Z:0.##}" turn="0 {animal.Turn} 0">
                      <animal_{animal.Kind}/>
                    </TownAnimal>
                    """
                )
            )
        );
        string list = string.Concat(animals.Select(animal => $"""<Item id="{animal.Id}" controller="{animal.Id}"/>"""));
        return Invariant(
            $"""
            <House place="{site.Position.X} 0 {site.Position.Y}" facing="0 {site.Yaw} 0" left="{-side:0.#} 0 0" right="{side:0.#} 0 0"
                middle="0 {height / 2:0.##} -0.2" bulk="{site.Width - 0.8f:0.#} {height:0.##} 3.6" animals="Animals">
              {model}
              <AnimalsInBuilding name="Animals" at="0 0 0" root="root"><Set field="animals">{list}</Set>{models}</AnimalsInBuilding>
            </House>
            """
        );
    }

    static byte[] RenderPicture(MeshKit.Corner[] corners) =>
        LookPictures.CreateRenderer(corners, LookPictures.CreateView(yaw: -18, pitch: 26)).ToPng(PictureSize);
}
