namespace Korvo.Social;

using Korvo.Remote;
using Korvo.Tasks;

/// <summary>The settings for each type of channel. They are loaded once, when the chat first connects.</summary>
public sealed class AllChannelConfigs(TaskFactory taskFactory)
{
    Action _onConfigLoaded;

    /// <summary>Null until loaded.</summary>
    public List<ChannelConfig> Channels { get; private set; }
    public bool IsConfigsLoaded => Channels != null;

    public ChannelConfig GetChanelConfig(ChannelTypes channelType) =>
        Channels?.Find(config => config.TypeId == channelType);

    public void LoadConfig(Action onConfigLoaded)
    {
        _onConfigLoaded = onConfigLoaded;
        taskFactory.Create<LoadChatChannelConfigTask>().Start();
    }

    public void SetConfigs(List<ChannelConfig> configs)
    {
        Channels = configs;
        _onConfigLoaded?.Invoke();
    }
}
