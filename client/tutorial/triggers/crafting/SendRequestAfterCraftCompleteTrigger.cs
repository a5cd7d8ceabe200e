namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Net;
using Korvo.Remote;
using Random = Korvo.Tools.Random;

/// <summary>
/// Asks the server to let a citizen request the item that the player has just crafted. If IsOneTime is set, this
/// happens once, and the script continues after the server's reply. If there are several crafts before that, the server
/// ignores the later requests. Otherwise it happens after every craft until the script ends.
/// </summary>
public class SendRequestAfterCraftCompleteTrigger : TutorialTrigger
{
    /// <summary>What the citizen pays. The server only accepts the price in its own table.</summary>
    ValueInput<int> RequestPrice;

    /// <summary>The building to which the citizen comes, such as "house_forge"; empty for any.</summary>
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> Building;

    [RefersTo(RefersToAttribute.Id)]
    ValueInput<string> Citizen;
    ValueInput<bool> IsOneTime;
    GameMessenger _gameMessenger;
    ArtifactsStorage _artifactsStorage;
    RemoteCommunication _remoteCommunication;
    Player _player;

    [Inject]
    void Construct(
        GameMessenger gameMessenger,
        ArtifactsStorage artifactsStorage,
        RemoteCommunication remoteCommunication,
        Player player
    )
    {
        _gameMessenger = gameMessenger;
        _artifactsStorage = artifactsStorage;
        _remoteCommunication = remoteCommunication;
        _player = player;
    }

    protected override void Definition()
    {
        base.Definition();
        RequestPrice = ValueInput(nameof(RequestPrice), 0);
        Building = ValueInput(nameof(Building), "");
        Citizen = ValueInput(nameof(Citizen), "");
        IsOneTime = ValueInput(nameof(IsOneTime), false);
    }

    protected override void Subscribe()
    {
        _gameMessenger.Subscribe<CraftReceivedCompleteSignal>(OnEvent);
        _gameMessenger.Subscribe<MiniGameResultReceivedEvent>(OnMiniGameEvent);
    }

    protected override void Unsubscribe()
    {
        _gameMessenger.Unsubscribe<CraftReceivedCompleteSignal>(OnEvent);
        _gameMessenger.Unsubscribe<MiniGameResultReceivedEvent>(OnMiniGameEvent);
    }

    void OnEvent(CraftReceivedCompleteSignal signal) => SendRequest(signal.ItemTemplateId);

    void OnMiniGameEvent(MiniGameResultReceivedEvent signal) => SendRequest(signal.ItemTemplateId);

    protected void SendRequest(string itemTemplateId)
    {
        bool isGear = _artifactsStorage.GetArtifact(itemTemplateId) != null;
        if (!IsWaiting || !isGear)
            return;

        var request = new AddCitizenRequestHardTutorModel
        {
            BuildId = GetBuilding(),
            ItemId = itemTemplateId,
            Price = _flow.GetValue(RequestPrice),
            CitizenId = _flow.GetValue(Citizen),
        };
        _remoteCommunication.InvokeEvent(RemoteEventName.add_citizen_request_hard_tutor, request, OnReply);
    }

    // Continues after an error, too. Otherwise the script would wait forever.
    void OnReply(RemoteModel answer)
    {
        if (!_flow.GetValue(IsOneTime))
            return;

        _triggerYieldInstruction.Triggered(); // Not Fire: after a reply, there is no event to wait for.
        _isExecuted = false;
    }

    string GetBuilding()
    {
        string building = _flow.GetValue(Building);
        return string.IsNullOrEmpty(building) ? GetRandomBuilding() : building;
    }

    string GetRandomBuilding()
    {
        var houses = _player.Houses.AllHouses.FindAll(house => house.IsCraftAvailable);
        return houses.Count == 0 ? "" : houses[Random.Range(0, houses.Count)].Type;
    }
}
