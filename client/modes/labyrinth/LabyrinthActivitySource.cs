/*
 * Keeps one card in the activity list in step with the controller's data. A labyrinth update
 * either refreshes the card's end times or, when no open labyrinth exists, swaps in a new card
 * that is still locked. Listeners of OnSourceUpdated are told afterwards, so they read the new
 * card.
 */
namespace Korvo.Game.Labyrinth;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Adds the labyrinth to the list of activities. It is locked until the server has sent a labyrinth.</summary>
public sealed class LabyrinthActivitySource(
    ActivityStorage activityStorage,
    LabyrinthController labyrinthController,
    LabyrinthActivity.Factory activityFactory
) : IActivitySource, IInitializable, IDisposable
{
    LabyrinthActivity _activity;

    public Action OnSourceUpdated { get; set; }

    public void Initialize()
    {
        activityStorage.RegisterActivitySource(this);
        labyrinthController.OnLabyrinthUpdated += LabyrinthUpdated;
        _activity = activityFactory.Create();
        OnSourceUpdated?.Invoke();
    }

    public void Dispose() => labyrinthController.OnLabyrinthUpdated -= LabyrinthUpdated;

    public List<Activity> GetActivities() => [_activity ??= activityFactory.Create()];

    void LabyrinthUpdated(LabyrinthData record)
    {
        if (!labyrinthController.IsLabyrinthExist)
        {
            // LabyrinthActivity.Update can only unlock a card, so a fresh one is needed to return
            // to the locked state.
            _activity = activityFactory.Create();
        }
        else
        {
            _activity ??= activityFactory.Create();
            _activity.Update(record.FinishDate, record.FakeFinishDate);
        }
        OnSourceUpdated?.Invoke();
    }
}
