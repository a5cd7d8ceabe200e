namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>Binds the component that creates the labyrinth's rooms.</summary>
public sealed class LabyrynthSceneInstaller : Component, IInstaller
{
    [Authored]
    LabyrinthConstructor _constructor;

    public void Install(Container container) => container.BindInstance(_constructor);
}
