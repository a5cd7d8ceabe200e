namespace Korvo.UI;

using Korvo.Game.Rewards;

/// <summary>
/// The popups that the game opens of its own accord on the main screen: at most one each time that it looks, and none
/// over a reward.
/// </summary>
public sealed class MainScreenPopupService(RewardModel rewardModel)
{
    readonly List<IPopupServiceSource> _serviceQueue = [];

    public void AddService(IPopupServiceSource source) =>
        _serviceQueue.Insert(_serviceQueue.FindLastIndex(other => other.Order <= source.Order) + 1, source);

    public void CheckAllServices() => OpenFirst(_serviceQueue);

    public void CheckService(Type sourceType) =>
        OpenFirst(_serviceQueue.Where(source => source.GetType() == sourceType));

    void OpenFirst(IEnumerable<IPopupServiceSource> sources)
    {
        if (rewardModel.CurrentReward == null)
            sources.FirstOrDefault(source => source.IsNeedShowPopup())?.OpenPopup();
    }
}

/// <summary>Something that may want a popup on the main screen. It adds itself to the service when it starts.</summary>
public interface IPopupServiceSource
{
    /// <summary>The lowest opens first.</summary>
    int Order { get; }
    void OpenPopup();
    bool IsNeedShowPopup();
}
