/*
 * Finds the IModelProvider classes of the assembly by reflection and lets each add its functions
 * to one list, which is kept for the life of the program. CreateModel then calls the function
 * stored under an address and throws for an unknown one.
 */
namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>The functions that create the game's models, by the address of the model.</summary>
public static class ModelCatalog
{
    public static readonly IReadOnlyDictionary<string, Func<string, Model>> All = CollectModels();

    public static Model CreateModel(string name) => All[name](name);

    static ModelList CollectModels()
    {
        var all = new ModelList();
        var types = typeof(IModelProvider)
            .Assembly.GetTypes()
            .Where(t => t.IsClass && t.IsAssignableTo(typeof(IModelProvider)));
        // Reflection promises no order, so sorting by name fills the list the same way on each
        // run.
        foreach (var type in types.OrderBy(t => t.Name, StringComparer.Ordinal))
            ((IModelProvider)Activator.CreateInstance(type)).AddModels(all);
        return all;
    }
}
