namespace Korvo.MiniGame;

using Korvo.Core;
using Korvo.Logging;

/// <summary>Sends analytics events about the player's progress at the forge.</summary>
public sealed class DataForAnalytic(SpecialReactiveProperty<int> townHallLevel)
{
    string _baseId;
    string _lastStage;

    /// <summary>Starts the events for a new run.</summary>
    public void SetBaseId(string baseId)
    {
        _baseId = baseId;
        _lastStage = null;
    }

    public void Send(string eventName, string result) =>
        VantorLog.PrecreatedLogs.SendMinigameCraft(new(townHallLevel?.Value ?? 0, eventName, _baseId, result));

    /// <summary>Sends an event for the start of a stage. Ignores repeated calls for the same stage.</summary>
    public void SendStartStage(string stageName)
    {
        if (stageName == _lastStage)
            return;
        _lastStage = stageName;
        Send("start_" + stageName, "");
    }

    public void SendLeave(bool cancelCraft) =>
        Send(
            MinigameStateEventData.EventLeave,
            cancelCraft ? MinigameStateEventData.CancelCraft : MinigameStateEventData.CommonCraft
        );

    public void SendSuccess(string result) => Send(MinigameStateEventData.EventSuccess, result);
}
