namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>Makes the builder of the dungeon known to everything in its scene.</summary>
public sealed class LabyrynthSceneInstaller : Component, IInstaller
{
    [Authored]
    LabyrinthConstructor _constructor;

    public void Install(Container container) => container.BindInstance(_constructor);
}
