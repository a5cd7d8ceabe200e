namespace Korvo.Game.Rewards;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>Shows a new worker. If the town hall is open behind this screen, he flies to his slot there.</summary>
public sealed class NewWorkerRewardResultWidget : RisingRewardWidget
{
    UnitStorage _unitStorage;
    TransformsController _transformsController;
    UIMessenger _uiMessenger;
    NewWorkerRewardData _rewardData;
    FlyItemComponent _currentFlyItemComponent;

    [Inject]
    void Construct(Player player, TransformsController transformsController, UIMessenger uiMessenger)
    {
        _unitStorage = player.UnitStorage;
        _transformsController = transformsController;
        _uiMessenger = uiMessenger;
    }

    /// <summary>The back button acts like a tap, so that the worker always flies to his slot.</summary>
    public override bool IsNeedHandleBackButton => _currentAnimationComponent;

    protected override void SetOutput(object obj) => _rewardData = obj as NewWorkerRewardData ?? _rewardData;

    protected override void OnUpgradeSpawned()
    {
        base.OnUpgradeSpawned();
        _currentFlyItemComponent = Stage.GetComponentInChildren<FlyItemComponent>();
        _unitStorage.AddFakeWorker(); // The empty slot to which the new worker will fly.
        _uiMessenger.Raise(GameEvents.PLAYER_DATA_UPDATED);
    }

    public override void ShowNextRewardState()
    {
        if (IsIdle && _currentFlyItemComponent)
            FlyToTownHall();
        base.ShowNextRewardState();
    }

    [Unused]
    public RectTransform GetFlyingItemsTransform() => _rewardContainerTransform;

    void FlyToTownHall()
    {
        var slots = _transformsController.GetTransform(
            new() { ViewName = nameof(BaseBuildingScreenView), ObjectName = "townhall_worker_widget" }
        );
        var lastSlot = slots.OrNull()?.Children.LastOrDefault() as RectTransform;
        var slot = lastSlot?.Object.GetComponentInChildren<WorkerBounceComponent>();
        var worker = _rewardData?.WorkerUnit;
        if (slot == null || worker == null)
            return;

        var start = _currentFlyItemComponent.CreateStartPointDataWithoverrideTarget(slot.FlyTargetTransform);
        start.OnAnimationComplete = () =>
        {
            _unitStorage.MakeFakeWorkerBusy();
            slot.OrNull()?.PlayBounceAnimation();
        };
        _currentFlyItemComponent.CreateFlyingItem(worker, start);
    }
}
