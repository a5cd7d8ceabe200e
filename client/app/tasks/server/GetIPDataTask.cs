namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Net;

/// <summary>Stores the player's country, which the status server has sent.</summary>
public sealed class GetIPDataTask(GameMessenger gameMessenger, HostController hostController) : BaseTask(gameMessenger)
{
    public static string CountryCode { get; private set; }

    public override void Start()
    {
        base.Start();
        CountryCode = hostController.CurrentConnectData.Host.CountryCode;
        TaskComplete();
    }
}
