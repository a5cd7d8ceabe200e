namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The town and its houses. Houses are drawn at the origin; <see cref="HousesStep"/> moves them.</summary>
sealed class TownModels : IModels
{
    /// <summary>Scales houses down, so that there is space between neighbours at their highest levels.</summary>
    const float HouseScale = 0.88f;

    public void AddTo(ModelList all)
    {
        foreach (var site in TownPlan.Sites)
            for (int level = 0; level <= site.Top; level++)
                all.Add($"{site.Name}_model_{level}", Maker(site, level));
        foreach (int level in Enumerable.Range(1, TownPlan.TopLevel))
            all.Add($"terrain_model_{level}", name => Town.Make(name, level));
        all.Add("countryside", Countryside.Make);
        all.Add("scaffold", name => Lit(BuildingSite.Scaffold).ToScenery(name));
        all.Add("site_barrier", name => Lit(BuildingSite.Barrier).ToScenery(name));
        all.Add("ghost_house", name => Lit(BuildingSite.Ghost).ToScenery(name));
        all.Add(
            "brew",
            name => Lit(house => house.Kit.Prism(0, 0, 0, 8, 0.38f, 0.05f, Paint.Potion.Glow(0.8f))).ToScenery(name)
        );
        all.Add("dark_pane", Pane);
    }

    public static MeshKit Draw(TownPlan.Site site, int level) =>
        Lit(house =>
        {
            using var _ = house.Kit.At(0, 0, 0, 0, HouseScale);
            if (level == 0)
                BuildingSite.Plot(house, site.Emblem);
            else
                site.Draw(house, level);
        });

    static Func<string, Model> Maker(TownPlan.Site site, int level) =>
        name => Draw(site, level).ToScenery(name, Town.TowardsCamera);

    static MeshKit Lit(Action<HouseKit> draw)
    {
        var house = new HouseKit(new MeshKit());
        draw(house);
        house.Kit.BakeOcclusion(0.2f, 0.7f);
        house.Kit.BakeLamps(house.Lamps);
        return house.Kit;
    }

    /// <summary>A pane that fills the view of a camera one metre behind it, even in the widest window.</summary>
    static Model Pane(string name)
    {
        var m = new MeshKit();
        m.Quad(new(4, -2, 0), new(-4, -2, 0), new(-4, 2, 0), new(4, 2, 0), Paint.White);
        return m.ToScenery(name);
    }
}
