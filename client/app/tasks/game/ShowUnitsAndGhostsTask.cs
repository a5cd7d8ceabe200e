namespace Korvo.Tasks;

using System.Numerics;
using Korvo.Core;
using Korvo.Engine;

/// <summary>Draws the objects of a battle for a moment, so that the first unit does not cause a delay.</summary>
public sealed class ShowUnitsAndGhostsTask(GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    const int Frames = 3;

    static readonly string[] _objects = ["GhostsController", "DummyPool"];

    readonly Dictionary<SceneObject, Vector3> _defaultPositions = [];

    /// <summary>False, because the objects must be drawn.</summary>
    protected override bool SkipsFrameDelays => false;

    public override void Start()
    {
        base.Start();
        // Moves the objects in front of the camera. Drawing them now prevents a delay when the first unit appears.
        foreach (string name in _objects)
        {
            if (SceneObject.Find(name) is not { } found)
                continue;
            _defaultPositions[found] = found.Transform.Position;
            found.Transform.Position = Vector3.Zero;
        }
        Clock.AfterFrames(Frames, RestorePositions);
    }

    void RestorePositions()
    {
        foreach (var (moved, position) in _defaultPositions)
            if (moved)
                moved.Transform.Position = position;
        _defaultPositions.Clear();
        TaskComplete();
    }
}
