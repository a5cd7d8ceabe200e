namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Fills the configuration and the player's data from local files, for developers without a server.</summary>
public sealed class ConfigTask(Player player, DynamicConfig config, GameMessenger gameMessenger)
    : BaseTask(gameMessenger)
{
    UpLocalMockTask _mock;

    public ConfigTask Init(UpLocalMockTask mock)
    {
        _mock = mock;
        return this;
    }

    public override void Start()
    {
        base.Start();
        config.UpdateConfig(Json.Read<DynamicConfig>(_mock.ConfigJson));
        player.FromDto(config, Json.Read<PlayerDTO>(_mock.PlayerDtoJson));
        TaskComplete();
    }
}
