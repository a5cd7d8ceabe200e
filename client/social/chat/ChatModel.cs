namespace Korvo.Social;

using Korvo.Core.DataProvider;

/// <summary>The messages of the chat's first channel as a simple list, for small views.</summary>
[DataRoot("Chat")]
public sealed class ChatModel
{
    public event Action OnUpdate;

    /// <summary>The newest first.</summary>
    public List<ChatMessage> Messages { get; } = [];

    /// <summary>The messages in reading order, the oldest first.</summary>
    public List<ChatMessage> Lines => [.. Messages.AsEnumerable().Reverse()];

    /// <summary>
    /// Adds messages, and updates those that are already in the list. Messages that are newer than the first one are
    /// added before it, older ones at the end.
    /// </summary>
    public void AddMessages(ChatMessage[] newMessages)
    {
        if (newMessages is not [_, ..])
            return;
        foreach (var line in newMessages)
            if (Messages.FindIndex(line.IsSameAs) is >= 0 and var place)
                Messages[place] = line;
        newMessages = Array.FindAll(newMessages, line => !Messages.Contains(line));
        bool isNewer = newMessages is [var next, ..] && Messages is [var first, ..] && next.Time >= first.Time;
        Messages.InsertRange(isNewer ? 0 : Messages.Count, newMessages);
        OnUpdate?.Invoke();
    }

    public void ClearHistory() => Messages.Clear();
}

/// <summary>A message in <see cref="ChatModel"/>.</summary>
public sealed class ChatMessage
{
    public string Id;
    public int Time;

    /// <summary>A <see cref="ChatType"/>.</summary>
    public int Type;
    public string Channel;
    public string Name;
    public string Icon;
    public string Border;
    public int Owner;
    public string Message;

    public bool IsSameAs(ChatMessage other) => (Channel, Id) == (other.Channel, other.Id);

    public string FullMessage => $"{Name}: {Message}";

    public enum ChatType
    {
        General = 0,
        System = 1,
    }
}
