namespace Korvo.Game.PlayerStatistics;

using Korvo.Core.DataProvider;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>The player's statistics. They are requested from the server each time a screen shows them.</summary>
[DataRoot("PlayerStatisticsStorage")]
public sealed class PlayerStatisticsStorage(
    StatisticItem.Factory statisticItemFactory,
    RemoteCommunication remoteCommunication
)
{
    readonly Dictionary<string, StatisticItem> _dataMap = [];

    /// <summary>The values in the order in which the server has first sent them.</summary>
    public List<StatisticItem> StatisticDatas { get; } = [];

    /// <param name="action">
    /// Called after every reply. If the server has refused the request, the old values can still be shown.
    /// </param>
    public void RequestStatisticsFromServer(Action action) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.player_statistics,
            new SimpleStringDto(),
            reply =>
            {
                OnStatisticsDataReceived(reply);
                action?.Invoke();
            }
        );

    void OnStatisticsDataReceived(RemoteModel reply)
    {
        if (!Error.ShowRefusal(reply, LogCategory.UI) && reply is PlayerStatisticsDto statistics)
        {
            UpdateData(statistics);
        }
    }

    public void UpdateData(PlayerStatisticsDto newData)
    {
        foreach (var record in newData.Stats ?? [])
        {
            if (record.Id == null)
                continue;
            if (_dataMap.TryGetValue(record.Id, out var known))
            {
                known.Update(record);
            }
            else
            {
                var item = statisticItemFactory.Create(record);
                _dataMap.Add(record.Id, item);
                StatisticDatas.Add(item);
            }
        }
    }

    [Unused]
    public ulong GetStatisticsValue(string id) => _dataMap.GetValueOrDefault(id)?.Value ?? 0;
}
