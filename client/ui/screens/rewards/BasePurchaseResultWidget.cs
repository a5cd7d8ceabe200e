/*
 * Keeps the last PurchaseRewardData that SetOutput received, and uses it when the widget closes.
 * ShowWidget plays the animation and the sound, while Hide lets the first reward fly off and then
 * sends a back message. The flying relies on a component that OnRewardsSpawned looks up after the
 * spawner has created the rewards.
 */
namespace Korvo.Game.Rewards;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player.Items;
using Korvo.UI;

/// <summary>Shows what the player has bought, and the items that he got.</summary>
public sealed class BasePurchaseResultWidget : AbstractDataView
{
    [Authored("rises")]
    BaseAnimationComponent _rewardAnimationComponent;

    [Authored("product")]
    ImageComponent _purchasedItemImage;

    [Authored("list")]
    AbstractPrefabSpawnerDataView _spawner;

    [Authored("holder")]
    Transform _rewardContainerTransform;

    [Authored("sound")]
    EventReference _rewardShowSoundEvent;

    GameMessenger _gameMessenger;
    PurchaseRewardData _rewardData;
    FlyItemComponent _currentFlyItemComponent;
    AudioEventInstanceWrapper _showSoundInstance;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Created()
    {
        _spawner.OnCompleteUpdate += OnRewardsSpawned;
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _spawner.OnCompleteUpdate -= OnRewardsSpawned;
    }

    /// <summary>
    /// Keeps the component found earlier if the new rewards contain none.
    /// </summary>
    void OnRewardsSpawned() =>
        _currentFlyItemComponent =
            _rewardContainerTransform.Object.GetComponentInChildren<FlyItemComponent>() ?? _currentFlyItemComponent;

    protected override void SetOutput(object obj)
    {
        if (obj is PurchaseRewardData purchase)
        {
            _rewardData = purchase;
            _purchasedItemImage.SetOutput(purchase.ShopIcon);
        }
    }

    public void ShowWidget()
    {
        _rewardAnimationComponent.PlayShowAnimation();
        bool hasSound = !_rewardShowSoundEvent.Equals(default(EventReference));
        if (!hasSound)
            return;

        // The signal below overwrites the field through its out parameter, after which the earlier
        // sound could no longer be stopped from here.
        _showSoundInstance?.StopIfPlaying(immediate: true);
        var playSound = new PlayAudioEventSignal(_rewardShowSoundEvent, out _showSoundInstance);
        _gameMessenger.RaiseEvent(playSound);
    }

    /// <summary>
    /// Does nothing while the animation runs, so the caller has to ask again later. Only the first
    /// reward can fly: if it is a boost, nothing flies, even if other items follow. Without data or
    /// rewards, just the back message is sent.
    /// </summary>
    public void Hide()
    {
        if (_rewardAnimationComponent.IsAnimationInProcess())
            return;

        // Boosts have no counter to which they could fly.
        if (_currentFlyItemComponent && _rewardData?.Rewards is [var first, ..] && first is not BoostBaseItem)
            _currentFlyItemComponent.CreateFlyingItem(first);
        GameEventMessage.SendBack(Object);
    }
}
