namespace Korvo.Workshop;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>
/// The town's scenery without a game behind it, for pictures and measurements. Each house is named as its site.
/// </summary>
public static class SampleTown
{
    /// <summary>Every house at the same level, or as near to it as it comes.</summary>
    public static SceneObject Build(int level)
    {
        var town = new SceneObject("Town");
        town.Add<StaticBatch>();
        Put("countryside");
        Put($"terrain_model_{Math.Clamp(level, 1, TownPlan.TopLevel)}");
        foreach (var site in TownPlan.Sites)
        {
            var house = Put($"{site.Name}_model_{Math.Min(level, site.Top)}");
            house.Name = site.Name;
            house.Transform.Position = new(site.At.X, 0, site.At.Y);
            house.Transform.LocalEuler = new(0, site.Yaw, 0);
        }
        return town;

        SceneObject Put(string model)
        {
            var made = ModelCatalog.Make(model).Build();
            made.Transform.SetParent(town.Transform);
            return made;
        }
    }
}
