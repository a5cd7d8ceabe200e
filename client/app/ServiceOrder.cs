namespace Korvo.App;

using Korvo.Engine;

/// <summary>Collects the bindings of all subsystems, and applies them sorted by their order numbers.</summary>
sealed class ServiceOrder(SceneObject root)
{
    readonly List<(int Order, Action<Container> Bind)> _bindings = [];

    /// <summary>The scene object for services that are components.</summary>
    public SceneObject Root => root;

    /// <summary>
    /// Adds a binding. Services with lower numbers are created, initialized and updated first. Those with the same number
    /// keep the order in which they were added.
    /// </summary>
    public void AddAt(int order, Action<Container> bind) => _bindings.Add((order, bind));

    /// <summary>Adds a binding for which the order does not matter, such as the factories of models.</summary>
    public void AddLast(Action<Container> bind) => AddAt(int.MaxValue, bind);

    public void Bind(Container container)
    {
        foreach (var (_, bind) in _bindings.OrderBy(binding => binding.Order))
            bind(container);
    }
}
