/*
 * Drives the chat's connection through the states of connectStatus and keeps _channelsData and the
 * tabs equal to the server's channel list. ConnectToChatServer clears the old channels and waits;
 * ReceiveChannelsData applies the list, or stores it until the channel configs are loaded.
 * ProcessChannels returns the added channels, whose ids stay in requestedLastMessages until their
 * histories arrive. When the last id leaves, ReceiveHistory sets Connected and runs the callbacks
 * in _onConnectAction. Other signals, such as a ban or a language change, become requests to the
 * server.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Categories;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Connects the chat after each login. The server first sends the list of channels. Then the client requests the
/// history of each channel, and only accepts new messages there after it has arrived. The player's own messages also
/// come from the server.
/// </summary>
public sealed partial class ChatController : IDisposable
{
    const string DEFAULT_CHANNEL = "default";

    readonly ChannelsData _channelsData;
    readonly AllChannelConfigs _allChannelConfigs;
    readonly ChannelInfo.Factory _channelFactory;
    readonly RemoteCommunication _remoteCommunication;
    readonly GameMessenger _gameMessenger;
    readonly UIMessenger _uiMessenger;
    readonly TabStorage _tabStorage;
    readonly CategoryFactory _categoryFactory;
    readonly Player _player;
    readonly ChatMessageFactory _messageFactory;
    readonly MetaServerInitController _connection;
    readonly ChatModel _chatModel;

    ChatStatus connectStatus;
    /// <summary>
    /// The callbacks of ConnectToChatServer that still wait for a connection. ReceiveHistory calls
    /// them once and clears the field; Disconnect leaves them, so they then run after a later
    /// connection.
    /// </summary>
    Action<bool> _onConnectAction;

    /// <summary>The channels whose history has not arrived yet.</summary>
    readonly List<string> requestedLastMessages = [];
    ChatRules _chatRules = new();

    /// <summary>The server's latest list of channels, if it has arrived before the channel configs.</summary>
    ChatChannelsResponse _temporaryChatChannelsResponse;

    [Unused]
    int _messageIdGenerator;

    public ChatController(
        ChannelsData channelsData,
        AllChannelConfigs allChannelConfigs,
        ChannelInfo.Factory channelFactory,
        RemoteCommunication remoteCommunication,
        GameMessenger gameMessenger,
        UIMessenger uiMessenger,
        TabStorage tabStorage,
        CategoryFactory categoryFactory,
        Player player,
        ChatMessageFactory messageFactory,
        MetaServerInitController connection,
        ChatModel chatModel
    )
    {
        _chatModel = chatModel;
        _channelsData = channelsData;
        _allChannelConfigs = allChannelConfigs;
        _channelFactory = channelFactory;
        _remoteCommunication = remoteCommunication;
        _gameMessenger = gameMessenger;
        _uiMessenger = uiMessenger;
        _tabStorage = tabStorage;
        _categoryFactory = categoryFactory;
        _player = player;
        _messageFactory = messageFactory;
        _connection = connection;
        // The messenger and the connection keep references to these handlers, so each subscription
        // needs its counterpart in Dispose.
        gameMessenger.Subscribe<LoginSignal>(OnPlayerLogin);
        gameMessenger.Subscribe<CreatePrivateChannelSignal>(TryCreatePrivateChannel);
        gameMessenger.Subscribe<LocalReplaceChatMessageSignal>(LocalReplaceMessage);
        gameMessenger.Subscribe<DeleteChatMessageSignal>(DeleteMessage);
        gameMessenger.Subscribe<BanUserSignal>(BanUser);
        gameMessenger.Subscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        connection.OnClose += OnConnectionClosed;
    }

    /// <summary>Raised when the server's list of channels has been applied.</summary>
    public event Action OnChannelsDataReceived;
    /// <summary>
    /// Raised before the status is reset, while the old channels are still in _channelsData: at a
    /// login only if the chat was connected, at a lost connection in every state.
    /// </summary>
    public event Action OnNeedMakeOffline;

    [Unused]
    public int GetNewMessageId() => _messageIdGenerator++;

    public void Dispose()
    {
        _gameMessenger.Unsubscribe<LoginSignal>(OnPlayerLogin);
        _gameMessenger.Unsubscribe<CreatePrivateChannelSignal>(TryCreatePrivateChannel);
        _gameMessenger.Unsubscribe<LocalReplaceChatMessageSignal>(LocalReplaceMessage);
        _gameMessenger.Unsubscribe<DeleteChatMessageSignal>(DeleteMessage);
        _gameMessenger.Unsubscribe<BanUserSignal>(BanUser);
        _gameMessenger.Unsubscribe<LocalizationUpdateSignal>(OnLocalizationUpdate);
        _connection.OnClose -= OnConnectionClosed;
    }

    // ---- connecting ----

    void OnPlayerLogin(LoginSignal signal)
    {
        if (connectStatus == ChatStatus.Connected)
            OnNeedMakeOffline?.Invoke();

        // Forgets the requests of the last connection, because no reply to them will arrive.
        Disconnect();
        ConnectToChatServer(onConnectAction: null);
    }

    void OnConnectionClosed(string message, bool isKicked) => OnDisconnectFromMainServer();

    public void OnDisconnectFromMainServer()
    {
        OnNeedMakeOffline?.Invoke();
        Disconnect();
    }

    void Disconnect()
    {
        connectStatus = ChatStatus.Disconnected;
        requestedLastMessages.Clear();
    }

    /// <summary>
    /// Prepares for a new list of channels. The server sends it after each login, without a request:
    /// <see cref="ReceiveChannelsData"/> then continues.
    /// </summary>
    public void ConnectToChatServer(Action<bool> onConnectAction)
    {
        if (connectStatus == ChatStatus.Connected)
        {
            onConnectAction?.Invoke(true);
            return;
        }

        // Adding null changes nothing, so a login keeps callbacks that are already waiting. While
        // a connection is in progress, a further call only joins the queue here.
        _onConnectAction += onConnectAction;
        if (connectStatus != ChatStatus.Disconnected)
            return;

        // ProcessChannels returns only channels that it does not find here, so without this step
        // the old ones would count as known and their histories would not be requested again.
        _channelsData.ClearAllChannels();
        requestedLastMessages.Clear();
        connectStatus = ChatStatus.Connecting;
        if (!_allChannelConfigs.IsConfigsLoaded)
            _allChannelConfigs.LoadConfig(OnChannelConfigLoaded);
    }

    void OnChannelConfigLoaded()
    {
        // Empties the field before the list is applied, because ReceiveChannelsData stores the
        // list there again if the configs contain no channels. Null means that no list is waiting.
        var response = _temporaryChatChannelsResponse;
        _temporaryChatChannelsResponse = null;
        if (response != null)
            ReceiveChannelsData(response);
    }

    // ---- channels ----

    public void ReceiveChannelsData(ChatChannelsResponse chatChannelsResponse)
    {
        // The switch and the rules apply at once, even if the list itself must wait for the
        // configs.
        _channelsData.IsChatEnabled = chatChannelsResponse.IsChatEnabled;
        _chatRules = chatChannelsResponse.ChatRules;
        _channelsData.ChatRules = _chatRules;

        bool hasConfigs = _allChannelConfigs.Channels is { Count: > 0 };
        if (!hasConfigs)
        {
            // OnChannelConfigLoaded continues with this record.
            _temporaryChatChannelsResponse = chatChannelsResponse;
            return;
        }

        var newChannels = ProcessChannels(chatChannelsResponse.ActiveChannels);
        // Without new channels, the status stays the same, because all histories have already been requested.
        if (newChannels.Count > 0)
        {
            // Set before the requests, because OnChannelMessagesReceived passes a history to
            // ReceiveHistory only in this status. A new channel also moves a connected chat back
            // here; channels without an open request still receive messages meanwhile.
            connectStatus = ChatStatus.ReceiveLastMeessages;
            GetLastMessagesFromServer(newChannels);
        }
        _channelsData.PushGreetingMessages();
    }

    /// <summary>Adds, updates and removes channels, so that they match the server's list.</summary>
    /// <returns>The added channels.</returns>
    List<ChannelInfo> ProcessChannels(List<ChatChannelDto> activeChannels)
    {
        // A null list counts as empty: the error is logged, and every known channel is closed
        // below.
        activeChannels ??= [];
        if (activeChannels.Count == 0)
            VantorLog.LogError(LogCategory.SYSTEM, "CHAT_CHANNELS: Receive empty channels list");

        var newChannels = new List<ChannelInfo>();
        foreach (var record in activeChannels)
        {
            var known = _channelsData.GetChannel(record.Id);
            if (known != null)
            {
                // The ChannelInfo object stays the same, and it is not returned, so its history is
                // not requested again.
                known.UpdateData(record);
                continue;
            }

            var channel = _channelFactory.Create(record);
            _channelsData.AddChannel(channel);
            newChannels.Add(channel);
        }

        var closedChannels = _channelsData.ActiveChannels.FindAll(channel =>
            !activeChannels.Exists(record => record.Id == channel.Id)
        );
        foreach (var channel in closedChannels)
        {
            if (channel == _channelsData.SelectedChannel)
                VantorLog.LogError(LogCategory.SYSTEM, "CHAT_CHANNELS: Active channel deleted");
            _channelsData.RemoveChannel(channel);
        }

        // Must come before the tabs and the selection, which use this order; the first channel is
        // also the default one for ChatModel. Within a type, ids are compared by character code,
        // so "room10" comes before "room2".
        _channelsData.ActiveChannels.Sort(
            (a, b) =>
                a.ChannelType != b.ChannelType
                    ? a.ChannelType.CompareTo(b.ChannelType)
                    : string.CompareOrdinal(a.Id, b.Id)
        );
        CreateChatTabs(_channelsData.ActiveChannels);
        if (_channelsData.SelectedChannel == null && _channelsData.ActiveChannels.Count > 0)
            _channelsData.SelectChannel(_channelsData.ActiveChannels[0].Id);
        // Listeners find the new tabs in place, but the histories of new channels have not been
        // requested yet.
        OnChannelsDataReceived?.Invoke();
        return newChannels;
    }

    /// <summary>
    /// Channels can outlive their tabs, and clan and private tabs listen to their channel. Without
    /// Dispose, replaced tabs would keep reacting to its updates. The fallback covers the first
    /// call, when there may be no tabs.
    /// </summary>
    void CreateChatTabs(List<ChannelInfo> channels)
    {
        foreach (var tab in _tabStorage.ChatChannelsData?.Categories ?? [])
            (tab as IDisposable)?.Dispose();
        _tabStorage.UpdateChatCategories(channels.ConvertAll(CreateTab));
    }

    /// <summary>
    /// Builds the tab's id from the category of the channel type; only private channels add their
    /// own id. With the category "pm", the private channel "42" gets "pm_42"; a public channel in
    /// "main" gets "main_".
    /// </summary>
    CategoryItem CreateTab(ChannelInfo channel)
    {
        string prefix = _allChannelConfigs.GetChanelConfig(channel.ChannelType)?.CategoryId;
        string suffix = channel.IsPrivate ? channel.Id : "";
        return _categoryFactory.CreateChatChannelCategory($"{prefix}_{suffix}", channel);
    }

    /// <summary>
    /// Answers with ChatChannelCreatedSignal: at once if the channel is known, otherwise after the
    /// server has opened it. It adds no channel itself; ProcessChannels does that from the server's
    /// list. After a refusal, no signal follows.
    /// </summary>
    void TryCreatePrivateChannel(CreatePrivateChannelSignal signal)
    {
        bool isOpen = _channelsData.GetChannel(signal.ChannelId) != null;
        if (isOpen)
        {
            _gameMessenger.RaiseEvent(new ChatChannelCreatedSignal(signal.ChannelId));
            return;
        }

        _remoteCommunication.InvokeEvent(
            RemoteEventName.chat_private_open,
            new ChatOpenChannelRequestModel { OtherPlayerId = signal.OtherPlayerId },
            reply =>
            {
                if (Error.ShowRefusal(reply, LogCategory.REMOTE))
                    return;
                if (reply is ChatOpenChannelResponseModel opened)
                    _gameMessenger.RaiseEvent(new ChatChannelCreatedSignal(opened.ChannelId));
            }
        );
    }

    /// <summary>
    /// Reads the language from Localization, not from the signal.
    /// </summary>
    void OnLocalizationUpdate(LocalizationUpdateSignal signal) =>
        SendRequest(
            RemoteEventName.chat_change_localization,
            new ChatChangeLocalizationRequestModel { LanguageCode = Localization.CurrentLanguage.LanguageCode }
        );

    // ---- replies ----

    void SendRequest(RemoteEventName name, IRemoteData request) =>
        _remoteCommunication.InvokeEvent(name, request, reply => Error.ShowRefusal(reply, LogCategory.UI));
}

/// <summary>The state of the chat's connection since the last login.</summary>
public enum ChatStatus
{
    /// <summary>
    /// Also the value before the first login. Only from here does ConnectToChatServer start a new
    /// connection.
    /// </summary>
    Disconnected = 0,
    /// <summary>
    /// Waits for the channel list, or for the configs needed to apply it. Messages that arrive now
    /// are dropped.
    /// </summary>
    Connecting = 1,
    ReceiveLastMeessages = 2,
    Connected = 3,
}
