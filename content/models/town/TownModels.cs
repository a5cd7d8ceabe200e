namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The town and its houses. Houses are drawn at the origin; <see cref="HousesStep"/> moves them.</summary>
sealed class TownModels : IModelProvider
{
    /// <summary>Scales houses down, so that there is space between neighbours at their highest levels.</summary>
    const float HouseScale = 0.88f;

    public void AddModels(ModelList all)
    {
        foreach (var site in TownPlan.Sites)
            for (int level = 0; level <= site.MaxLevel; level++)
                all.Add($"{site.Name}_model_{level}", CreateFactory(site, level));
        foreach (int level in Enumerable.Range(1, TownPlan.MaxTownLevel))
            all.Add($"terrain_model_{level}", name => Town.CreateModel(name, level));
        all.Add("countryside", Countryside.CreateModel);
        all.Add("scaffold", name => DrawWithLight(BuildingSite.Scaffold).ToSceneryModel(name));
        all.Add("site_barrier", name => DrawWithLight(BuildingSite.Barrier).ToSceneryModel(name));
        all.Add("ghost_house", name => DrawWithLight(BuildingSite.PlaceholderHouse).ToSceneryModel(name));
        all.Add(
            "brew",
            name =>
                DrawWithLight(house => house.Kit.Prism(0, 0, 0, 8, 0.38f, 0.05f, Paint.Potion.Glow(0.8f)))
                    .ToSceneryModel(name)
        );
        all.Add("dark_pane", CreateDarkPane);
    }

    public static MeshKit Draw(TownPlan.Site site, int level) =>
        DrawWithLight(house =>
        {
            using var _ = house.Kit.Transform(0, 0, 0, 0, HouseScale);
            if (level == 0)
                BuildingSite.Plot(house, site.Emblem);
            else
                site.Draw(house, level);
        });

    static Func<string, Model> CreateFactory(TownPlan.Site site, int level) =>
        name => Draw(site, level).ToSceneryModel(name, Town.TowardsCamera);

    static MeshKit DrawWithLight(Action<HouseKit> draw)
    {
        var house = new HouseKit(new MeshKit());
        draw(house);
        house.Kit.BakeOcclusion(0.2f, 0.7f);
        house.Kit.BakeLights(house.Lights);
        return house.Kit;
    }

    /// <summary>A pane that fills the view of a camera one metre behind it, even in the widest window.</summary>
    static Model CreateDarkPane(string name)
    {
        var m = new MeshKit();
        m.Quad(new(4, -2, 0), new(-4, -2, 0), new(-4, 2, 0), new(4, 2, 0), Paint.White);
        return m.ToSceneryModel(name);
    }
}
