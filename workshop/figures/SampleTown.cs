namespace Korvo.Workshop;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>
/// The town's scenery without a running game, for pictures and measurements. Each house has the name of its site.
/// </summary>
public static class SampleTown
{
    /// <summary>Builds every house at this level, or at its highest one if that is lower.</summary>
    public static SceneObject BuildTown(int level)
    {
        var town = new SceneObject("Town");
        town.AddComponent<StaticBatch>();
        PlaceModel("countryside");
        PlaceModel($"terrain_model_{Math.Clamp(level, 1, TownPlan.MaxTownLevel)}");
        foreach (var site in TownPlan.Sites)
        {
            var house = PlaceModel($"{site.Name}_model_{Math.Min(level, site.MaxLevel)}");
            house.Name = site.Name;
            house.Transform.Position = new(site.Position.X, 0, site.Position.Y);
            house.Transform.LocalEuler = new(0, site.Yaw, 0);
        }
        return town;

        SceneObject PlaceModel(string model)
        {
            var made = ModelCatalog.CreateModel(model).Build();
            made.Transform.SetParent(town.Transform);
            return made;
        }
    }
}
