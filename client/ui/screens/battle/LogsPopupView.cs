/*
 * Shows the logs of one battle round, either as a summary or as a list of hits, with ShowHits
 * switching between the two. The model is refreshed when the window starts to appear and again on
 * each LOGS_UPDATED message.
 */
namespace Korvo.UI.Window;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The log of a battle: a summary for each hero and spell by rounds, or a list of every hit.</summary>
public sealed class LogsPopupView : BaseWindow
{
    [Authored("summary")]
    SceneObject _summary;

    [Authored("hits")]
    SceneObject _hits;
    BattleLogsModel _logsModel;
    CacheDataController _cache;

    [Inject]
    void Construct(BattleLogsModel logsModel, CacheDataController cache)
    {
        _logsModel = logsModel;
        _cache = cache;
    }

    protected override void ShowAnimationStart()
    {
        _logsModel.UpdateRoundLogs();
        Subscribe(LOGS_UPDATED, UpdateLogScreen);
        base.ShowAnimationStart();
    }

    public void ShowHits(bool isOn)
    {
        _summary.SetActive(!isOn);
        _hits.SetActive(isOn);
    }

    void UpdateLogScreen()
    {
        // The round is copied from the cache first, so that both refreshes below run with the new
        // selection.
        _logsModel.SelectedRound = _cache.GetData<RoundLog>(UIConst.SELECTED_LOG_ROUND).Round;
        _logsModel.UpdateRoundLogs();
        GetComponent<ContextDataViewModel>().ExecuteUpdate();
    }
}
