/*
 * Holds a mission that failed its readiness check until the player decides about it. Each show
 * clears the decision, registers a callback for the moment the popup is hidden, and builds the
 * texts from the checker's last result. Only BattleContinue sets the flag that stops this callback
 * from cancelling the mission. The other ways out cancel it themselves, and the callback covers a
 * popup that closes without any of them.
 */
namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.SceneManagment;
using Korvo.UI.LocalizationCompoponents;
using CheckType = Korvo.Battle.PrepareToBattleChecker.CheckType;

/// <summary>Warns the player before a mission that his heroes are not ready, and says what they lack.</summary>
public sealed class PlayerNotReadyPopupView : BaseWindow
{
    [Authored("description")]
    UniversalTextComponent _descriptionText;

    [Authored("heroes")]
    UniversalTextComponent _heroesText;

    BattleStarterController _battleStarter;
    PrepareToBattleChecker _checker;
    UnitStorage _unitStorage;
    SceneManager _sceneManager;
    SceneTransitorHelper _sceneTransitorHelper;

    /// <summary>Whether the player has decided to fight anyway.</summary>
    bool _isNeedIgnoreCancelBattle;

    [Inject]
    void ConstructNotReady(
        BattleStarterController battleStarter,
        PrepareToBattleChecker checker,
        UnitStorage unitStorage,
        SceneManager sceneManager,
        SceneTransitorHelper sceneTransitorHelper
    )
    {
        _battleStarter = battleStarter;
        _checker = checker;
        _unitStorage = unitStorage;
        _sceneManager = sceneManager;
        _sceneTransitorHelper = sceneTransitorHelper;
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // A decision from an earlier show would otherwise keep CancelUnlessContinued from
        // cancelling this mission.
        _isNeedIgnoreCancelBattle = false;
        RunWhenHidden(CancelUnlessContinued);
        UpdateText();
    }

    /// <summary>
    /// Cancels the mission if the popup closes without a decision, because no other battle could start until then.
    /// </summary>
    void CancelUnlessContinued()
    {
        if (!_isNeedIgnoreCancelBattle)
            _battleStarter.CancelMissionAfterCheck();
    }

    void UpdateText()
    {
        var check = _checker.LastCheckData;
        // The tutorial check brings its own text key, while the others have fixed ones. Any other
        // result gives an empty description.
        string reason = check.FailedCheck switch
        {
            CheckType.SlotsCheck => "prepare_battle.slots_check".Translate(),
            CheckType.ClassClothesCheck => "prepare_battle.class_clothes_check".Translate(),
            CheckType.PowerCheck => "prepare_battle.power_check".Translate(),
            CheckType.SpecialForTutor => check.CustomMessageKey.Translate(),
            _ => "",
        };
        _descriptionText.SetText(reason);

        // OfType drops nulls and units that are not a PlayerUnit. Three ids of which one finds no
        // unit give two names, joined as "A, B", and an empty list gives an empty text.
        var heroes = check.FailedHeroesId.Select(_unitStorage.GetBattleUnit).OfType<PlayerUnit>();
        _heroesText.SetText(string.Join(", ", heroes.Select(hero => hero.NameLocale)));
    }

    public void BattleContinue()
    {
        // Must be set before the popup is sent back, because the hidden callback reads it and
        // would cancel the mission that is about to start.
        _isNeedIgnoreCancelBattle = true;
        GameEventMessage.SendBack();
        // The start of the mission has waited for the player's decision.
        _battleStarter.StartMissionAfterCheck();
        _battleStarter.ClearMissionAfterCheck();
    }

    /// <summary>
    /// The flag stays false here, so the hidden callback cancels once more. CancelMissionAfterCheck
    /// therefore has to tolerate repeated calls.
    /// </summary>
    public void BattleCancel()
    {
        _battleStarter.CancelMissionAfterCheck();
        GameEventMessage.SendBack();
    }

    public void ToTheCity()
    {
        GameEventMessage.SendBack();
        _battleStarter.CancelMissionAfterCheck();
        // Leaving the battle interface needs a scene transition with a fade. Otherwise an event is
        // enough to reach the home screen.
        if (_sceneManager.IsUIGraphInBattleMode)
            _sceneTransitorHelper.TransitToCity(showFade: true, "TownScreenNode", onLoadingComplete: null);
        else
            Raise("GoToHomeScreen");
    }

    public override bool HandleBackButton()
    {
        // Cancels at once instead of waiting for the popup to be hidden, but does nothing if the
        // player has already chosen to fight.
        CancelUnlessContinued();
        return base.HandleBackButton();
    }
}
