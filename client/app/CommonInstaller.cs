namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// The services of the project, which live from one start to the next restart. Each subsystem lists its own
/// (<see cref="IProjectServices"/>); they are made, and work every frame, in one order: parsed answers are handed over,
/// requests sent, events dispatched, tutorials continued.
/// </summary>
public sealed class CommonInstaller : IInstaller
{
    static readonly Type[] Subsystems =
    [
        .. typeof(CommonInstaller)
            .Assembly.GetTypes()
            .Where(t => t.IsClass && t.IsAssignableTo(typeof(IProjectServices)))
            .OrderBy(t => t.Name, StringComparer.Ordinal),
    ];

    public void Install(Container container)
    {
        var order = new ServiceOrder(new SceneObject("Project") { Container = container });
        Scenes.Move(order.Root, Scenes.Persistent);
        foreach (var subsystem in Subsystems)
            ((IProjectServices)Activator.CreateInstance(subsystem)).AddTo(order);
        order.Bind(container);
    }
}
