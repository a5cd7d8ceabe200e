namespace Korvo.App;

using Korvo.Engine;

/// <summary>
/// Binds the project's services, which exist until the next restart. Each subsystem adds its own in an
/// <see cref="IProjectServices"/>. The order also determines the order of their updates in each frame: first parsed
/// replies, then requests, events and tutorials.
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
        Scenes.MoveObject(order.Root, Scenes.Persistent);
        foreach (var subsystem in Subsystems)
            ((IProjectServices)Activator.CreateInstance(subsystem)).AddTo(order);
        order.Bind(container);
    }
}
