namespace Korvo.SceneManagment;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.UI;

/// <summary>Reports that the city is ready: the player's data is loaded, and no battle is starting.</summary>
public sealed class CitySceneLoadCompleted : Component
{
    const string TutorialHero = "tutor_hero_4";
    const string TutorialScreen = "Profile_Screen";

    UIMessenger _uiMessenger;
    GameMessenger _gameMessenger;
    Player _player;
    BattleStarterController _battleStarterController;
    SceneManager _sceneManager;
    QuestData _questData;
    UnitStorage _unitStorage;
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(
        UIMessenger uiMessenger,
        GameMessenger gameMessenger,
        Player player,
        BattleStarterController battleStarterController,
        SceneManager sceneManager,
        QuestData questData,
        UnitStorage unitStorage,
        CacheDataController cacheDataController
    )
    {
        _uiMessenger = uiMessenger;
        _gameMessenger = gameMessenger;
        _player = player;
        _battleStarterController = battleStarterController;
        _sceneManager = sceneManager;
        _questData = questData;
        _unitStorage = unitStorage;
        _cacheDataController = cacheDataController;
    }

    /// <summary>Whether the city can be shown. False before this component has its services.</summary>
    public bool IsReady =>
        _sceneManager is { IsUIGraphInBattleMode: false }
        && _player.IsInited.Value
        && _battleStarterController.IsInited.Value
        && !_battleStarterController.BattleStartInProgress.Value
        && _questData.IsQuestsInited.Value;

    /// <summary>Whether the tutorial continues on the hero screen instead of in the city.</summary>
    bool IsHeroTutorialActive =>
        _questData.AllQuests.Exists(quest =>
            quest is { QuestId: "quest_tutor_2" or "quest_tutor_2_ns", IsCompleted: false, IsCollected: false }
        );

    protected override void Started()
    {
        if (IsReady)
            ReportReady();
        else
            SubscribeToConditions();
    }

    protected override void Destroyed() => UnsubscribeFromConditions();

    // Only the battle mode needs no subscription. It has already ended: the scenery of the city has replaced the scene of
    // the battle.
    void SubscribeToConditions()
    {
        _player.IsInited.OnlySubscribe(Check);
        _battleStarterController.IsInited.OnlySubscribe(Check);
        _battleStarterController.BattleStartInProgress.OnlySubscribe(Check);
        _questData.IsQuestsInited.OnlySubscribe(Check);
    }

    void UnsubscribeFromConditions()
    {
        _player?.IsInited.Unsubscribe(Check);
        _battleStarterController?.IsInited.Unsubscribe(Check);
        _battleStarterController?.BattleStartInProgress.Unsubscribe(Check);
        _questData?.IsQuestsInited.Unsubscribe(Check);
    }

    void Check(bool value)
    {
        if (!IsReady)
            return;
        UnsubscribeFromConditions();
        ReportReady();
    }

    void ReportReady() => Clock.NextFrame(OpenFirstScreen, this); // By then, all objects of the scene have started.

    void OpenFirstScreen()
    {
        string name = Object.Scene.Name;
        if (IsHeroTutorialActive)
        {
            _cacheDataController.AddCacheData(
                UIConst.SELECTED_UNIT_CACHE_NAME,
                _unitStorage.GetBattleUnitByTemplateId(TutorialHero)
            );
            name = TutorialScreen;
        }
        _uiMessenger.RaiseEvent(new UIMessage(GameEvents.SCENE_LOAD_COMPLETE, name)); // Opens the screen.
        _gameMessenger.RaiseEvent(new SceneLoadedSignal(name)); // For the presentation of the city.
        _gameMessenger.RaiseEvent(new CitySceneReadySignal(this)); // For the tutorial.
    }
}
