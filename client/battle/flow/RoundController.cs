namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Presentation;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>Changes the map, the grid and the camera when a new round of the battle begins.</summary>
public sealed class RoundController(
    BattleInviteCallbackModel invite,
    BattleMessenger battleMessenger,
    RoundsData roundsData,
    BattleMapSettings mapSettings,
    IGridManager gridManager,
    GridVisualManager gridVisualManager,
    CameraDirector cameraDirector
) : IInitializable, IDisposable
{
    readonly CompositeDisposable _subscriptions = new();

    /// <summary>The number of the round, counted from 0, as on the server.</summary>
    public int CurrentRoundId { get; private set; } = invite.RoundNumber;
    public RoundData CurrentRoundData { get; private set; }

    /// <summary>
    /// Starts the first round. The constructor cannot do this, because the camera and the grid's components do not
    /// exist yet at that time.
    /// </summary>
    public void Initialize()
    {
        _subscriptions.Add(battleMessenger.Subscribe<NewRoundSignal>(signal => NewRound(signal.InviteCallbackModel)));
        _subscriptions.Add(
            battleMessenger.Subscribe<CameraStateSignal>(signal =>
                cameraDirector.MoveToPosition(signal.CameraPointType, isCanInterrupt: true)
            )
        );
        NewRound(invite);
    }

    public void Dispose() => _subscriptions.Dispose();

    void NewRound(BattleInviteCallbackModel round)
    {
        var gridBefore = CurrentRoundData?.Grid;
        CurrentRoundData = roundsData.Rounds[Math.Clamp(round.RoundNumber, 0, roundsData.Rounds.Count - 1)];
        mapSettings.UpdateByInvite(round);
        CurrentRoundId = round.RoundNumber;
        bool isGridChanged = CurrentRoundData.Grid != gridBefore;

        if (isGridChanged)
            RebuildGrids();

        // The end of the transition removes dead units: at once, or when the camera has left their grid. If its move is
        // interrupted, the next snapshot removes them.
        if (round.RoundNumber != 0)
            cameraDirector.MoveToPosition(
                CurrentRoundData.PointPrepare,
                onComplete: isGridChanged ? _ => RaiseTransitionComplete() : null,
                isCanInterrupt: true
            );
        if (!isGridChanged)
            RaiseTransitionComplete();
    }

    void RaiseTransitionComplete() => battleMessenger.RaiseEvent(new TransitToNewRoundCompleteSignal());

    void RebuildGrids()
    {
        var position = CurrentRoundData.Grid.Transform.Position;
        float mirrorShift = mapSettings.IsReflected ? mapSettings.CellSizeModed * (mapSettings.MapWidth - 1) : 0;

        gridVisualManager.CreateGrid(
            CurrentRoundData.Grid.Transform,
            position,
            arena =>
            {
                arena.Spawn(mapSettings);
                if (invite.Type != BattleType.replay) // In a replay, no cells are marked for placing heroes.
                    arena.SetDefaultCellsStatus();
            }
        );

        // The visible grid swaps its columns if it is mirrored. The logical one starts at the other end instead.
        gridManager.UpdateGrid(position with { X = position.X - mirrorShift }, mapSettings);
        var middleCell = new GridPosition(mapSettings.MapWidth / 2, mapSettings.MapHeight / 2);
        roundsData.CastShadowsAround(gridManager.GetCellWorldPosition(middleCell));
    }
}
