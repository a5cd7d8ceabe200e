namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Tasks;

/// <summary>Sends random requests to the server at short intervals, and finally restarts the client.</summary>
public sealed class ServerMetaStressTest : Component
{
    /// <summary>The test waits for a reply after so many requests without one.</summary>
    const int MaxPendingRequests = 1000;
    const int ActionsUntilRestart = 1001;

    /// <summary>Milliseconds between two actions.</summary>
    public int IntervalTime = 350;

    /// <summary>If false, the test is paused.</summary>
    public bool IsSentMessages = true;

    readonly Queue<Action> _initialActions = [];

    /// <summary>The random actions, from which one is chosen each time.</summary>
    readonly List<ServerAction> _generalActions = [];

    /// <summary>The id of the last random request. The ids are consecutive numbers.</summary>
    long _lastSentAction;

    /// <summary>
    /// The id of the last answered request. Only <see cref="Collect"/> and <see cref="Equip"/> set it, so commands count
    /// as pending until one of these is answered.
    /// </summary>
    long _lastCallbackAction;

    /// <summary>The number of actions since the start of the test.</summary>
    long _eventRequestsCount;
    IDisposable _currentTimer;

    RemoteCommunication _remoteCommunication;
    Player _player;
    PlayerController _playerController;
    ExtractedResourceController _extractedResources;
    TaskFactory _taskFactory;

    [Inject]
    void Contruct(
        RemoteCommunication remoteCommunication,
        Player player,
        PlayerController playerController,
        ExtractedResourceController extractedResources,
        TaskFactory taskFactory
    )
    {
        _remoteCommunication = remoteCommunication;
        _player = player;
        _playerController = playerController;
        _extractedResources = extractedResources;
        _taskFactory = taskFactory;
        // Ignores the requests from before the test. After a long session, the test would otherwise wait for ever.
        _lastCallbackAction = remoteCommunication.LastId;
        _lastSentAction = _lastCallbackAction;
        // Equip() chooses from the pieces for the selected slot.
        player.ArtifactsStorage.SetSelectedSlot(ArtifactSlot.MAIN_HAND, itemInSlot: null);
        InitActions();
        RestartTimer();
    }

    public long LastSentAction => _lastSentAction;
    public long LastCallbackAction => _lastCallbackAction;

    List<CityHouse> FullHouses => _player.Houses.AllHouses.FindAll(house => house.ExtractedResources.Exists(IsWaiting));
    CraftSlot FirstCraft => _player.CraftStorage.AllActiveCrafts.FirstOrDefault();

    // Hides error messages: random requests are often refused, and the messages would cover the test's window.
    protected override void Created() => Error.IsQuiet = true;

    protected override void Destroyed() => Error.IsQuiet = false;

    protected override void LetGo() => _currentTimer?.Dispose();

    void InitActions()
    {
        _initialActions.Enqueue(() => Command("addtotalitems"));
        _initialActions.Enqueue(() => Command("addtotalrecipes"));
        _generalActions.AddRange([
            new(() => true, () => Command("addtotalcoins")),
            new(() => FullHouses.Count > 0, Collect),
            new(
                () => _player.ArtifactsStorage.GetArtifactsBySlot.Count > 0 && _player.UnitStorage.JoinedUnitsCount > 0,
                Equip
            ),
            new(() => FirstCraft is { IsCraftInProcess: true }, () => Command("speedup")),
            new(() => FirstCraft is { IsCraftInProcess: false }, () => { }), // A turn without a request.
        ]);
    }

    public void RestartTimer()
    {
        _currentTimer?.Dispose();
        _currentTimer = Clock.Every(IntervalTime / 1000.0, Tick);
    }

    void Tick()
    {
        long pendingRequests = _lastSentAction - _lastCallbackAction;
        if (pendingRequests >= MaxPendingRequests || !IsSentMessages)
            return;

        ExecuteNextAction();
        _eventRequestsCount++;
        if (_eventRequestsCount < ActionsUntilRestart)
            return;

        _eventRequestsCount = 0;
        _currentTimer.Dispose();
        _taskFactory.Create<RestartTask>().Start();
    }

    void ExecuteNextAction()
    {
        if (_initialActions.TryDequeue(out var first))
        {
            first();
            return;
        }
        var possible = _generalActions.FindAll(action => action.CanActionExecute());
        possible.PickRandom().Action();
        _lastSentAction = _remoteCommunication.LastId;
    }

    void Collect()
    {
        var resource = FullHouses.PickRandom().ExtractedResources.Find(IsWaiting);
        _extractedResources.CollectResourcesRequest(resource.HouseType, resource.Config.Id, OnReply);
    }

    void Equip()
    {
        var item = _player.ArtifactsStorage.GetArtifactsBySlot.PickRandom();
        _playerController.EquipItem(
            item.GetFirstItem().Id,
            item.ItemId,
            _player.UnitStorage.JoinedUnits.PickRandom().TemplateId,
            isPlayerUnit: true,
            (_, reply) => OnReply(reply)
        );
    }

    void Command(string name) =>
        _remoteCommunication.InvokeEvent(RemoteEventName.chat, new SendChatMessageData { Message = "!adm " + name });

    void OnReply(RemoteModel reply) => _lastCallbackAction = reply.ID;

    static bool IsWaiting(ExtractedResource resource) => resource.CountReactive.Value > 0;

    sealed record ServerAction(Func<bool> CanActionExecute, Action Action);
}
