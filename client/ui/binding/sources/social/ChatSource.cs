namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "Chat": the latest chat messages from all channels.</summary>
public sealed class ChatSource(ChatModel chatModel) : DataSource<ChatModel>(chatModel);
