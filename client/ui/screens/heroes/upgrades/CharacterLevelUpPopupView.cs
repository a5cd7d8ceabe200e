/*
 * Sends upgrades of the centre hero by one or by several levels to the player controller, and
 * counts the replies. From the third reply for the same hero on, each reply also requests the cost
 * of several levels. The answer is stored in the cache as the offer, which LevelUpManyLevels reads
 * when the player accepts it. The offer is shown once the first animation phase and the cost reply
 * are both complete, in whichever order they finish.
 */
namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Raises the level of heroes. After three upgrades in a row, the player can buy several at once.</summary>
public sealed class CharacterLevelUpPopupView : BaseCharacterPopupView
{
    const int UpgradesBeforeOffer = 3;

    ItemFactory _itemFactory;
    /// <summary>
    /// Goes back to zero with a new hero or a new showing, but not on reaching the limit, so the
    /// fourth and later replies request a fresh cost too.
    /// </summary>
    int _numberOfConsecutiveUpgrades;
    bool _isManyLevelsServerResponseReceived;

    [Inject]
    void ConstructLevelUp(ItemFactory itemFactory) => _itemFactory = itemFactory;

    /// <summary>
    /// Kept under one cache key for all heroes, so it has to be cleared or replaced when the hero
    /// or the cost changes. Null means that there is nothing to offer.
    /// </summary>
    ManyLevelUpgradeData Offer
    {
        get => _cacheDataController.GetData<ManyLevelUpgradeData>(UIConst.MAY_LEVELS_PRICE_CACHE_NAME);
        set => _cacheDataController.AddCacheData(UIConst.MAY_LEVELS_PRICE_CACHE_NAME, value);
    }

    protected override void Created()
    {
        base.Created();
        _uiMessenger.Subscribe(TRY_LEVEL_UP_CHARACTER, LevelUpSelectedCharacter).AddTo(Object);
        _uiMessenger.Subscribe(TRY_LEVEL_UP_MANY_LEVELS_CHARACTER, LevelUpManyLevels).AddTo(Object);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        OnHeroChanging();
    }

    protected override void OnHeroChanging()
    {
        _numberOfConsecutiveUpgrades = 0;
        _isManyLevelsServerResponseReceived = false;
        // Without this, LevelUpManyLevels could apply the previous hero's target level to the new
        // one.
        Offer = null;
    }

    protected override void GetNextCharacteristics(PlayerUnit unit)
    {
        if (!unit.IsMaxLevelReached)
            _playerController.GetNextLevelCharacteristics(unit, OnDataReceived);
    }

    protected override bool IsNeedPlayTwoStepsAnimation(PlayerUnit unit) => unit.Level < unit.MaxLevel;

    /// <summary>
    /// The cap is tested before the request, when the hero still has the old level, hence the + 1:
    /// with a maximum of 60, an upgrade from 59 reaches it.
    /// </summary>
    void LevelUpSelectedCharacter(UIMessage message) =>
        Upgrade(_playerController.IncreaseCharacterLevel, reachesCap: CentreHero.Level + 1 >= CentreHero.MaxLevel);

    void LevelUpManyLevels(UIMessage message)
    {
        var offer = Offer;
        if (offer == null)
            return;

        // The offer names the level to reach, whereas the request takes the number of levels to
        // add: a target of 30 for a hero at level 21 asks for 9.
        int level = offer.Level;
        Upgrade(
            (hero, done) => _playerController.IncreaseManyCharacterLevels(hero, level - hero.Level, done),
            reachesCap: level >= CentreHero.MaxLevel
        );
    }

    protected override void OnServerResponseReceived(bool isSuccess)
    {
        _numberOfConsecutiveUpgrades++; // Refused ones count, too.
        // Comes before the base class handles the reply, so that the flag from an earlier cost
        // reply is already cleared if a new cost is requested.
        if (_numberOfConsecutiveUpgrades >= UpgradesBeforeOffer)
            GetManyLevels();
        base.OnServerResponseReceived(isSuccess);
    }

    void GetManyLevels()
    {
        // The pattern also fails for null, so an empty centre requests nothing.
        if (CentreHero is not { IsMaxLevelReached: false } hero)
            return;

        _isManyLevelsServerResponseReceived = false;
        _playerController.GetNextLevelCost(hero, reply => OnCostReceived(hero, reply));
    }

    void OnCostReceived(PlayerUnit hero, UnitLevelUpTenOrLessModel reply)
    {
        // The request remembers its hero. By the time of the reply, the window may be gone or
        // another hero may be in the centre, whose offer must not be overwritten.
        if (!IsAlive || hero != CentreHero)
            return;

        _isManyLevelsServerResponseReceived = true;
        // TotalLevels is the level reached, not a number of levels. At level 10, a reply of 12
        // makes an offer, but 11 does not, because the normal upgrade covers a single level. A
        // null reply or an empty cost replaces the old offer by null.
        bool hasManyLevels = reply is { TotalCost.Count: > 0 } && reply.TotalLevels - hero.Level > 1;
        Offer = hasManyLevels
            ? new() { Cost = ItemBase.CreateItems(_itemFactory, reply.TotalCost), ResultLevel = [reply.TotalLevels] }
            : null;
        TryContinueAnimation();
    }

    protected override void TryContinueAnimation()
    {
        base.TryContinueAnimation();
        // Called from both sides, so whichever finishes first stops here and the later one shows
        // the offer.
        if (!_isRarityFirstPhaseAnimationComplete || !_isManyLevelsServerResponseReceived)
            return;
        if (CentreWidget.OrNull() is not CharacterLevelUpWidget widget)
            return;

        var offer = Offer;
        // Checks the cached offer against the present level again, because the hero may have risen
        // since: an offer for level 30 is shown at 28, but not at 29.
        bool hasManyLevels = offer?.Cost.Count > 0 && offer.Level - CentreHero.Level > 1;
        widget.SetManyUpgradesVisibility(hasManyLevels);
    }
}
