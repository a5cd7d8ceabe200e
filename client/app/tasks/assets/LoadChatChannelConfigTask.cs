namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Social;

/// <summary>Loads the settings of chat channels.</summary>
public sealed class LoadChatChannelConfigTask(GameMessenger gameMessenger, AllChannelConfigs allChannelConfigs)
    : BaseTask(gameMessenger)
{
    const string JSON_KEY = "channels_config";

    public override void Start()
    {
        base.Start();
        ResourceManager.Instance.Load<TextAsset>(JSON_KEY).OnLoadComplete += task =>
            RunGuarded(() =>
            {
                if (task.Handle.Result is not { } text)
                    return; // The chat stays closed. Nothing else waits for this task.
                allChannelConfigs.SetConfigs(Json.Read<List<ChannelConfig>>(text.Text));
                TaskComplete();
            });
    }
}
