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
    /// Adds messages, and updates those that are already in the list. The new ones stay together: they are added at the
    /// start if the first of them is newer than the list, otherwise at the end.
    /// </summary>
    public void AddMessages(ChatMessage[] newMessages)
    {
        if (newMessages == null || newMessages.Length == 0)
            return;

        foreach (var line in newMessages)
        {
            int index = Messages.FindIndex(line.IsSameAs);
            if (index >= 0)
                Messages[index] = line;
        }

        var missing = Array.FindAll(newMessages, line => !Messages.Contains(line));
        bool isNewer = missing.Length > 0 && Messages.Count > 0 && missing[0].Time >= Messages[0].Time;
        Messages.InsertRange(isNewer ? 0 : Messages.Count, missing);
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

    public bool IsSameAs(ChatMessage other) => Id != null && (Channel, Id) == (other.Channel, other.Id);

    public string FullMessage => $"{Name}: {Message}";

    public enum ChatType
    {
        General = 0,
        System = 1,
    }
}
