namespace Korvo.UI;

using Korvo.Game.Rewards;

/// <summary>
/// Opens the popups that appear automatically on the main screen. Each check opens at most one, and none while a reward
/// is shown.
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

/// <summary>
/// Something that can open a popup on the main screen. It adds itself to <see cref="MainScreenPopupService"/> when it
/// starts.
/// </summary>
public interface IPopupServiceSource
{
    /// <summary>The source with the lowest value is checked first.</summary>
    int Order { get; }
    void OpenPopup();
    bool IsNeedShowPopup();
}
