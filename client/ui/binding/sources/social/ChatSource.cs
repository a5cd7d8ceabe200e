namespace Korvo.UI;

using Korvo.Social;

/// <summary>"Chat": the last lines of the chat, whatever their channel.</summary>
public sealed class ChatSource(ChatModel chatModel) : DataSource<ChatModel>(chatModel);
