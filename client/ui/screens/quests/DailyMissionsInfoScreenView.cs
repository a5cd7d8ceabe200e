/*
 * Lets the player accept or reroll the missions that DailyMissionsController holds, and keeps the
 * panel up to date. Accepting leads on to the map once the controller reports success, while a
 * reroll first waits for confirmation. An update message fades the panel out, refreshes its data
 * and fades it in again. The field _fade holds the latest tween, so a new refresh, a new showing
 * or destruction can stop it.
 */
namespace Korvo.UI.Window;

using DailyMissions;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The daily missions of a citizen. The player can accept them or, with premium, exchange them.</summary>
public sealed class DailyMissionsInfoScreenView : BaseWindow
{
    [Authored("info")]
    CanvasGroup _missionInfoGroup;

    [Authored("fadeTime")]
    float _fadeTime = 0.2f;

    [Authored("news"), RefersTo(RefersToAttribute.Message)]
    string _dailyMissionUpdateEvent;

    [Authored("model")]
    ContextDataViewModel _dataViewModel;
    DailyMissionsController _dailyMissionsController;
    ActivityStorage _activityStorage;
    Tween _fade;

    [Inject]
    void Construct(DailyMissionsController dailyMissionsController, ActivityStorage activityStorage)
    {
        _dailyMissionsController = dailyMissionsController;
        _activityStorage = activityStorage;
    }

    protected override void Started()
    {
        base.Started();
        _uiMessenger.Subscribe(_dailyMissionUpdateEvent, RefreshWithFade).AddTo(Object);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _fade?.Kill();
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        // A fade stopped halfway leaves the group partly transparent, so the alpha is reset, and
        // only after the kill, when the tween can no longer change it.
        _fade?.Kill();
        _missionInfoGroup.Alpha = 1;
    }

    public void AcceptMissions() =>
        _dailyMissionsController.AcceptMissions(isAccepted =>
        {
            if (isAccepted)
                GoToMap();
        });

    public void GoToMap()
    {
        foreach (var activity in _activityStorage.Activities.OfType<DailyMissionActivity>())
        {
            activity.SelectMission();
            Raise(SHOW_MAP_SCREEN_NODE);
        }
    }

    public void RerollMissions()
    {
        // Taken before the dialog opens, so that the confirmation can compare it with the missions
        // current at that moment.
        string shownId = _dailyMissionsController.CurrentDaily?.Id;
        DialogWindow.Instance.ShowRerollConfirmMessage(
            "confirm_reroll.title",
            "confirm_reroll.text",
            () =>
            {
                // Does nothing if a new day has brought other missions, which the player has not seen yet.
                if (_dailyMissionsController.CurrentDaily?.Id == shownId)
                    _dailyMissionsController.RerollMissions();
            },
            onCancel: null
        );
    }

    void RefreshWithFade(UIMessage message)
    {
        if (!Object.ActiveInHierarchy)
            return;

        _fade?.Kill();
        _fade = _missionInfoGroup
            .FadeTo(0, _fadeTime)
            .OnComplete(() =>
            {
                // Runs at alpha 0, so the player does not see the content change. The second tween
                // then replaces the finished one in _fade.
                _dataViewModel.ExecuteUpdate();
                _fade = _missionInfoGroup.FadeTo(1, _fadeTime);
            });
    }
}
