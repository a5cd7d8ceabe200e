namespace Korvo.Game.Quests;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.UI;

/// <summary>A quest that starts its own tutorial script, and ends it when it is completed.</summary>
public sealed class TutorialQuest(
    ItemFactory itemFactory,
    NotificationController notificationController,
    GameMessenger gameMessenger,
    Player.Player player
) : BaseQuest(itemFactory, notificationController)
{
    bool _isFirstUpdate = true;

    public override void Update(PlayerQuestDto record)
    {
        base.Update(record);
        VantorLog.Log(LogCategory.TUTORIAL, $"Update quest {QuestId}, status {record.Status}");

        bool mustStartScript = _isFirstUpdate && record.Status == QuestStatus.Started;
        if (mustStartScript)
            player.IsInited.Subscribe(OnPlayerInited);

        // The player cannot collect the reward of a hidden quest. The handler of this signal does it.
        if (IsCompleted && IsServiceQuest)
            Raise(TutorialSignal.SignalType.End);

        _isFirstUpdate = false;
    }

    public void OnPlayerInited(bool isInited)
    {
        if (!isInited)
            return;
        VantorLog.Log(LogCategory.TUTORIAL, "Try to start quest " + QuestId);
        player.IsInited.Unsubscribe(OnPlayerInited);
        Raise(TutorialSignal.SignalType.Start);
    }

    void Raise(TutorialSignal.SignalType type) =>
        gameMessenger.RaiseEvent(new TutorialSignal(type, QuestId, Id, VisualScript));

    public sealed class TutorialQuestFactory : Factory<TutorialQuest>;
}
