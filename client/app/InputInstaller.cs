namespace Korvo.App;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.GameInput;
using Korvo.GameInput.Raycast;

/// <summary>Binds the services for the pointer. They search for targets in the UI, and then in the scene.</summary>
public sealed class InputInstaller : IInstaller
{
    public void Install(Container container)
    {
        container.Bind<UIRaycaster>().WithInterfaces().Transient().Lazy();
        container.Bind<WorldRaycaster>().WithInterfaces().Transient().Lazy();
        container.Bind(CreateOnOwnObject<PointerInputManager>).Lazy();
        container.Bind(CreateOnOwnObject<RaycastController>).WithInterfaces();
    }

    static T CreateOnOwnObject<T>(Container container)
        where T : Component, new()
    {
        var holder = new SceneObject(typeof(T).Name) { Container = container };
        holder.KeepAcrossScenes();
        return holder.AddComponent<T>();
    }
}
