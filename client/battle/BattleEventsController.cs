namespace Korvo.Battle;

using Korvo.Const.Battle;
using Korvo.Remote;

/// <summary>Lines up what the servers tell of a battle, in the order in which it is to be shown.</summary>
public sealed class BattleEventsController(PrepareBattleModel prepareBattle, BattleEndController battleEnd)
{
    readonly Queue<BattleMessage> _messages = [];
    BattleMessage _lastStep;
    bool _isLastStepQueued;

    public IReadOnlyCollection<BattleMessage> Messages => _messages;
    /// <summary>It comes on another socket than the steps and may overtake them, so it waits apart.</summary>
    public BattleMessage ResultMessage { get; private set; }

    /// <summary>A step of a live battle waits for its private part, unless it begins the fight or ends the battle.</summary>
    public void Update(BattleUpdateModel snapshot)
    {
        (_lastStep, _isLastStepQueued) = (new() { BattleUpdate = snapshot }, false);
        if (prepareBattle.Invite.Type == BattleType.replay || snapshot.status is BattleStatus.UpdateStart or BattleStatus.End) QueueLastStep();
    }

    public void PrivateUpdate(BattlePrivateModel battlePrivateModel)
    {
        if (_lastStep == null) return;
        _lastStep.BattlePrivate = battlePrivateModel;
        QueueLastStep();
    }

    public void NewRound(BattleInviteCallbackModel invite) => _messages.Enqueue(new() { NewRound = invite });

    public void ResultEvent(BattleResultModel result)
    {
        ResultMessage = new() { BattleResult = result };
        battleEnd.BattleCompleteReceived();
    }

    void QueueLastStep()
    {
        if (!_isLastStepQueued) _messages.Enqueue(_lastStep);
        _isLastStepQueued = true;
    }
}

/// <summary>One thing to show: a step with its private part, a new round, or the result.</summary>
public sealed class BattleMessage
{
    public BattleUpdateModel BattleUpdate;
    public BattleInviteCallbackModel NewRound;
    public BattleResultModel BattleResult;
    public BattlePrivateModel BattlePrivate;
}
