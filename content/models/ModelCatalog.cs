namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Every model of the game by its address, with the code that draws it.</summary>
public static class ModelCatalog
{
    public static readonly IReadOnlyDictionary<string, Func<string, Model>> All = Collect();

    public static Model Make(string name) => All[name](name);

    static ModelList Collect()
    {
        var all = new ModelList();
        foreach (var type in typeof(IModels).Assembly.GetTypes().Where(t => t.IsClass && t.IsAssignableTo(typeof(IModels))).OrderBy(t => t.Name))
            ((IModels)Activator.CreateInstance(type)).AddTo(all);
        return all;
    }
}

/// <summary>The models of one topic. Every class that implements this takes part.</summary>
interface IModels
{
    void AddTo(ModelList all);
}

/// <summary>Addresses, and what draws the model of each; it is told the address.</summary>
sealed class ModelList : Dictionary<string, Func<string, Model>>;
