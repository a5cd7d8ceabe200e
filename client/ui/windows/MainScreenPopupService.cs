namespace Korvo.UI;

using Korvo.Game.Rewards;
using Korvo.Tutorial;

/// <summary>
/// The popups that the game opens of its own accord on the main screen: at most one each time that it looks, and none
/// while somebody is waiting to say a word to the player.
/// </summary>
public sealed class MainScreenPopupService(RewardModel rewardModel, QuietMoments quietMoments)
{
    readonly List<IPopupServiceSource> _serviceQueue = [];

    public event Action OnPopupOpened;

    public void AddService(IPopupServiceSource source) =>
        _serviceQueue.Insert(_serviceQueue.FindLastIndex(other => other.Order <= source.Order) + 1, source);

    public void CheckAllServices()
    {
        if (!quietMoments.IsAwaited)
            OpenFirst(_serviceQueue);
    }

    public void CheckService(Type sourceType) =>
        OpenFirst(_serviceQueue.Where(source => source.GetType() == sourceType));

    void OpenFirst(IEnumerable<IPopupServiceSource> sources)
    {
        if (
            rewardModel.CurrentReward != null
            || sources.FirstOrDefault(source => source.IsNeedShowPopup()) is not { } first
        )
            return;
        first.OpenPopup();
        OnPopupOpened?.Invoke();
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
