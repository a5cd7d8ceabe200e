namespace Korvo.ContentBuilder.Models;

/// <summary>The town and what stands in it.</summary>
sealed class TownModels : IModels
{
    public void AddTo(ModelList all)
    {
        all.Add("town_1", name => Town.Make(name, 1));
        all.Add("town_2", name => Town.Make(name, 2));
        all.Add("dark_pane", Pane);
    }

    /// <summary>Fills the view of a camera a metre behind it, also in the widest window.</summary>
    static Engine.Model Pane(string name)
    {
        var m = new MeshKit();
        m.Quad(new(4, -2, 0), new(-4, -2, 0), new(-4, 2, 0), new(4, 2, 0), Paint.White);
        return m.ToScenery(name);
    }
}
