namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Social;

/// <summary>
/// A small panel with the last messages of the chat, for screens without room for the channels. What is written here is
/// sent to all players.
/// </summary>
public sealed class ChatViewController : Component
{
    [Authored("input")]
    TextField _input;

    [Authored("lines")]
    GridCarouselDataView _lines;
    ContextDataViewModel _context;

    RemoteCommunication _remoteCommunication;
    ChatModel _chatModel;

    [Inject]
    void Construct(RemoteCommunication remoteCommunication, ChatModel chatModel)
    {
        _remoteCommunication = remoteCommunication;
        _chatModel = chatModel;
    }

    protected override void Started()
    {
        _context = Object.GetComponentInParent<ContextDataViewModel>();
        _input.Limit = Korvo.Protocol.ChatText.MaxLength;
        _input.Submitted += Send;
        _input.FocusLost += OnEndEdit;
        _chatModel.OnUpdate += Refresh;
        _lines.ScrollToEnd();
    }

    protected override void Destroyed() => _chatModel.OnUpdate -= Refresh;

    /// <summary>Shows new messages. The list scrolls only if it was at its end.</summary>
    void Refresh()
    {
        bool isAtEnd = _lines.IsAtEnd;
        _context.ExecuteUpdate();
        if (isAtEnd)
            _lines.ScrollToEnd();
    }

    void OnEndEdit(string text)
    {
        if (!PlayerInput.WasKeyPressedOrRepeated(Key.Enter))
            return;
        Send(text);
        _input.Focus();
    }

    void Send(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
            return;
        _remoteCommunication.InvokeEvent(RemoteEventName.chat, new SendChatMessageData { Message = text });
        _input.Text = "";
        _lines.ScrollToEnd();
    }
}
