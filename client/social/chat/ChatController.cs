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
    Action<bool> _onConnectAction;

    /// <summary>The channels whose history has not arrived yet.</summary>
    readonly List<string> requestedLastMessages = [];
    ChatRules _chatRules = new();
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
        ConnectToChatServer(null);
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

    public void ConnectToChatServer(Action<bool> onConnectAction)
    {
        if (connectStatus == ChatStatus.Connected)
        {
            onConnectAction?.Invoke(true);
            return;
        }
        _onConnectAction += onConnectAction;
        if (connectStatus != ChatStatus.Disconnected)
            return;
        _channelsData.ClearAllChannels();
        requestedLastMessages.Clear();
        connectStatus = ChatStatus.Connecting;
        if (!_allChannelConfigs.IsConfigsLoaded)
            _allChannelConfigs.LoadConfig(OnChannelConfigLoaded);
    }

    void OnChannelConfigLoaded()
    {
        var heldBack = _temporaryChatChannelsResponse;
        _temporaryChatChannelsResponse = null;
        if (heldBack != null)
            ReceiveChannelsData(heldBack);
    }

    // ---- channels ----

    public void ReceiveChannelsData(ChatChannelsResponse chatChannelsResponse)
    {
        _channelsData.IsChatEnabled = chatChannelsResponse.IsChatEnabled;
        _chatRules = chatChannelsResponse.ChatRules;
        _channelsData.ChatRules = _chatRules;
        if (_allChannelConfigs.Channels is not { Count: > 0 })
        {
            _temporaryChatChannelsResponse = chatChannelsResponse;
            return;
        }
        var newChannels = ProcessChannels(chatChannelsResponse.ActiveChannels);
        if (newChannels.Count > 0)
        {
            connectStatus = ChatStatus.ReceiveLastMeessages;
            GetLastMessagesFromServer(newChannels);
        }
        _channelsData.PushGreetingMessages();
    }

    List<ChannelInfo> ProcessChannels(List<ChatChannelDto> activeChannels)
    {
        if (activeChannels is not { Count: > 0 })
            VantorLog.LogError(LogCategory.SYSTEM, "CHAT_CHANNELS: Receive empty channels list");
        activeChannels ??= [];
        var newChannels = new List<ChannelInfo>();
        foreach (var record in activeChannels)
            if (_channelsData.GetChannel(record.Id) is { } known)
            {
                known.UpdateData(record);
            }
            else
            {
                var channel = _channelFactory.Create(record);
                _channelsData.AddChannel(channel);
                newChannels.Add(channel);
            }

        var left = _channelsData.ActiveChannels.FindAll(channel =>
            !activeChannels.Exists(record => record.Id == channel.Id)
        );
        foreach (var channel in left)
        {
            if (channel == _channelsData.SelectedChannel)
                VantorLog.LogError(LogCategory.SYSTEM, "CHAT_CHANNELS: Active channel deleted");
            _channelsData.RemoveChannel(channel);
        }
        _channelsData.ActiveChannels.Sort(
            (a, b) =>
                a.ChannelType != b.ChannelType
                    ? a.ChannelType.CompareTo(b.ChannelType)
                    : string.CompareOrdinal(a.Id, b.Id)
        );
        CreateChatTabs(_channelsData.ActiveChannels);
        if (_channelsData.SelectedChannel == null && _channelsData.ActiveChannels is [var first, ..])
            _channelsData.SelectChannel(first.Id);
        OnChannelsDataReceived?.Invoke();
        return newChannels;
    }

    void CreateChatTabs(List<ChannelInfo> channels)
    {
        foreach (var tab in _tabStorage.ChatChannelsData?.Categories ?? [])
            (tab as IDisposable)?.Dispose();
        _tabStorage.UpdateChatCategories(channels.ConvertAll(CreateTab));
    }

    CategoryItem CreateTab(ChannelInfo channel) =>
        _categoryFactory.CreateChatChannelCategory(
            $"{_allChannelConfigs.GetChanelConfig(channel.ChannelType)?.CategoryId}_{(channel.ChannelType == ChannelTypes.Private ? channel.Id : "")}",
            channel
        );

    void TryCreatePrivateChannel(CreatePrivateChannelSignal signal)
    {
        if (_channelsData.GetChannel(signal.ChannelId) != null)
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
    Disconnected = 0,
    Connecting = 1,
    ReceiveLastMeessages = 2,
    Connected = 3,
}
