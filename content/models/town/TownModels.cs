namespace Korvo.ContentBuilder.Models;

/// <summary>The town and what stands in it.</summary>
sealed class TownModels : IModels
{
    public void AddTo(ModelList all)
    {
        all.Add("town_1", name => Town.Make(name, 1));
        all.Add("town_2", name => Town.Make(name, 2));
    }
}
