namespace Korvo.Tests.Modes;

using Korvo.Engine;
using Korvo.Game.Labyrinth;

/// <summary>The dungeon that the labyrinth is seen as.</summary>
[Collection(nameof(OneClient))]
public sealed class LabyrinthWorldTests
{
    static LabyrinthConstructor Dungeon => SceneObject.FindAll<LabyrinthConstructor>()[0];

    [Fact]
    public void Look() => Walk.Through("late", game =>
    {
        game.EnterMaze(40);
        game.Pair.Step(200);
        SceneObject.Find("SceneCanvas").SetActive(false);
        game.Picture("Dungeon 1");
        Dungeon.SetCameraToposition(new(-80, 0, 0));
        game.Pair.Step(5);
        game.Picture("Dungeon 2");
        Dungeon.SetCameraToposition(new(-50, 0, 0));
        game.Pair.Step(5);
        game.Picture("Dungeon 3");
    });
}
