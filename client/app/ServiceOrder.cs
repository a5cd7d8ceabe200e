namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Collects the bindings of all subsystems, and makes them in the order of their turns, whichever file they stand in.
/// </summary>
sealed class ServiceOrder(SceneObject root)
{
    readonly List<(int Turn, Action<Container> Bind)> _bindings = [];

    /// <summary>The object for services that are components.</summary>
    public SceneObject Root => root;

    /// <summary>Lower turns are made, initialised and ticked first; within one turn, what was added first.</summary>
    public void At(int turn, Action<Container> bind) => _bindings.Add((turn, bind));

    /// <summary>For what needs no turn, such as the factories of models.</summary>
    public void AtEnd(Action<Container> bind) => At(int.MaxValue, bind);

    public void Bind(Container container)
    {
        foreach (var (_, bind) in _bindings.OrderBy(binding => binding.Turn))
            bind(container);
    }
}
