namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>Shows the labyrinth as a dungeon.</summary>
public sealed class LabyrinthConstructor : Component
{
    const float WalkTime = 0.3f, WalkAndRestTime = 1;

    LabyrinthController _labyrinthController;
    string _lastCreatedLabyrinthUid;

    [Inject]
    void Construct(SpecialReactiveProperty<LabyrinthConstructor> labyrintConstructor, LabyrinthController labyrinthController)
    {
        _labyrinthController = labyrinthController;
        labyrintConstructor.Value = this;
    }

    /// <summary>The dungeon stands, and it is that of the present run.</summary>
    public bool IsCreated => _lastCreatedLabyrinthUid != null && _lastCreatedLabyrinthUid == _labyrinthController.LabyrinthEntity?.Uid;

    public void CreateLabyrynth(AsyncOperationList asyncOperationList, Action onCreated)
    {
        _lastCreatedLabyrinthUid = _labyrinthController.LabyrinthEntity.Uid;
        onCreated?.Invoke();
    }

    /// <param name="moveEndAction">The squad has arrived.</param>
    /// <param name="moveEndLongAction">It may walk on.</param>
    public void MoveUnitToCell(LabyrinthCell selectedCell, Action moveEndAction, Action moveEndLongAction)
    {
        Clock.After(WalkTime, moveEndAction, this);
        Clock.After(WalkAndRestTime, moveEndLongAction, this);
    }

    public Camera GetUsedCamera() => null;

    public void SetCameraToposition(Vector3 globalCelPosition) { }
}
