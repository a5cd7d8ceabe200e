namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Fills the configuration and the player's data from local files, for developers without a server.</summary>
public sealed class ConfigTask(Player player, DynamicConfig config, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    UpLocalMockTask _localFiles;

    public ConfigTask Init(UpLocalMockTask localFiles)
    {
        _localFiles = localFiles;
        return this;
    }

    public override void Start()
    {
        base.Start();
        // The local files take the place of the server's replies.
        config.UpdateConfig(Json.Read<DynamicConfig>(_localFiles.ConfigJson));
        player.FromDto(config, Json.Read<PlayerDTO>(_localFiles.PlayerDtoJson));
        TaskComplete();
    }
}
