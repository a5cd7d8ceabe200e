namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The functions that create the game's models, by the address of the model.</summary>
public static class ModelCatalog
{
    public static readonly IReadOnlyDictionary<string, Func<string, Model>> All = Collect();

    public static Model Make(string name) => All[name](name);

    static ModelList Collect()
    {
        var all = new ModelList();
        var types = typeof(IModels).Assembly.GetTypes().Where(t => t.IsClass && t.IsAssignableTo(typeof(IModels)));
        foreach (var type in types.OrderBy(t => t.Name, StringComparer.Ordinal))
            ((IModels)Activator.CreateInstance(type)).AddTo(all);
        return all;
    }
}
