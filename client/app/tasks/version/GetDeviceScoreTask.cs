namespace Korvo.Tasks;

using Korvo.App;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings;

/// <summary>
/// Requests the performance score of this device once, and selects the graphics settings with it. The start does not
/// wait for the reply.
/// </summary>
public sealed class GetDeviceScoreTask(
    GameMessenger gameMessenger,
    ClientSettingsController clientSettings,
    SpecialReactiveProperty<GameConfig> gameConfig
) : BaseTask(gameMessenger)
{
    const int DEVICE_SCORE_VERSION = 2;

    // The highest scores for each level. The game's own server sends 3,000 without a graphics card, and 20,000 with
    // one.
    const int LowScore = 3500;
    const int MediumScore = 8200;

    /// <summary>Above this score, frames follow the refresh rate of the screen, and not the limit.</summary>
    const int VSyncScore = 15000;

    /// <summary>The service's last reply.</summary>
    DeviceScore _score;

    public override void Start()
    {
        base.Start();
        bool hasScore = Prefs.GetInt(PlayerPrefsConst.CLIENT_SCORE_TASK) == DEVICE_SCORE_VERSION;
        if (!hasScore && !string.IsNullOrEmpty(gameConfig.Value.DeviceScoreUrl))
            RequestScore();
        TaskComplete();
    }

    void RequestScore()
    {
        string url =
            $"{gameConfig.Value.DeviceScoreUrl}/score?platform=pc&gpu={Uri.EscapeDataString(Device.GraphicsCardName)}";
        var call = new HttpCall { Url = url, Timeout = TimeSpan.FromSeconds(5) };
        AsyncServices.Http.Send(
            call,
            reply =>
            {
                if (reply.IsSuccess)
                    HandleScore(reply.Text);
                else
                    VantorLog.LogError(
                        LogCategory.INIT,
                        $"Cannot get DeviceScore data: ({reply.Status}) {reply.ErrorMessage}"
                    );
            }
        );
    }

    void HandleScore(string text)
    {
        try
        {
            _score = Json.Read<DeviceScore>(text);
            ApplyGraphicsSettings(_score.score);
            EngineConsole.Write($"Device score {_score.score}");
            Prefs.Set(PlayerPrefsConst.CLIENT_SCORE_TASK, DEVICE_SCORE_VERSION);
        }
        catch (Exception e)
        {
            VantorLog.LogError(LogCategory.INIT, "There is error with DeviceScore service " + e.Message);
            ApplyGraphicsSettings(1); // The lowest. The next start requests the score again.
        }
    }

    void ApplyGraphicsSettings(int value)
    {
        var level = value switch
        {
            <= LowScore => GraphicLevelTypes.Low,
            <= MediumScore => GraphicLevelTypes.Medium,
            _ => GraphicLevelTypes.High,
        };
        clientSettings.ChangeSetting(ClientSettingType.GraphicsLevel, (int)level);
        clientSettings.ChangeSetting(ClientSettingType.FrameRateLimit, false); // Selects the lower limit.
        if (value > VSyncScore)
            clientSettings.ChangeSetting(ClientSettingType.VSync, true);
        EngineConsole.Write($"Change default quality by score {value} {clientSettings.GraphicLevel}");
    }

    sealed class DeviceScore
    {
        public string platform;
        public string name;
        public int score;
    }
}
