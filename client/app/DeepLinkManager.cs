namespace Korvo.App;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Receives the links that open the game, and stores their parameters. On a desktop, no link opens the game.
/// </summary>
public sealed class DeepLinkManager : IDisposable
{
    /// <summary>Whether a link was received.</summary>
    public bool DeepLinkInited { get; private set; }

    /// <summary>
    /// The parameters of the last link, not URL-decoded. A link without parameters does not change them.
    /// </summary>
    public Dictionary<string, string> Parameters { get; private set; } = [];

    /// <summary>Called after each link.</summary>
    public Action OnDeepLinkReceived { get; set; }

    /// <summary>Called by <see cref="Tasks.InitDeepLinkTask"/>, and not by the container.</summary>
    public void Initialize()
    {
        Device.DeepLinkReceived += OnLinkOpened;
        if (!string.IsNullOrEmpty(Device.LaunchDeepLink))
            OnLinkOpened(Device.LaunchDeepLink);
    }

    public void Dispose() => Device.DeepLinkReceived -= OnLinkOpened;

    void OnLinkOpened(string link)
    {
        DeepLinkInited = true;
        if (link.Split('?') is [_, var query, ..])
            Parameters = Parse(query);
        OnDeepLinkReceived?.Invoke();
    }

    static Dictionary<string, string> Parse(string query)
    {
        var parameters = new Dictionary<string, string>();
        if (query == "")
            return parameters;
        foreach (string piece in query.Split('&'))
            switch (piece.Split('='))
            {
                case [""]:
                    VantorLog.LogError(LogCategory.SYSTEM, "Found empty deep link parameter");
                    break;
                case ["", _]:
                    VantorLog.LogError(LogCategory.SYSTEM, "There is empty key in deep link parameter " + piece);
                    break;
                case [var key, var value]:
                    parameters[key] = value;
                    VantorLog.Log(LogCategory.SYSTEM, $"Deep link parameter: {key} = {value}");
                    break;
                default: // No "=", or more than one.
                    VantorLog.LogError(LogCategory.SYSTEM, "There is problem with deep link parameter " + piece);
                    break;
            }
        return parameters;
    }
}
