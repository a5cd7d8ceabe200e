namespace Korvo.Services;

/// <summary>The help desk as a part of the game, which only some platforms support.</summary>
public interface IHelpDesk
{
    bool IsSupported { get; }
    void Install(Dictionary<string, object> configuration);
    void Login(string userId, string userName);
    void ShowFaqs(Dictionary<string, object> configuration);
    void RegisterPushToken(string token);
    void HandlePush(Dictionary<string, string> data);
}

/// <summary>The implementation for desktops, where the help desk is a web page.</summary>
public sealed class NoHelpDesk : IHelpDesk
{
    public bool IsSupported => false;

    public void Install(Dictionary<string, object> configuration) { }

    public void Login(string userId, string userName) { }

    public void ShowFaqs(Dictionary<string, object> configuration) { }

    public void RegisterPushToken(string token) { }

    public void HandlePush(Dictionary<string, string> data) { }
}
