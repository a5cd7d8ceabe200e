namespace Korvo.App;

/// <summary>The advertising service's own way to ask for the player's consent. It calls back in any case.</summary>
public interface IConsentService
{
    /// <summary>Finds out what the player's country demands. The callback gets null when all went well.</summary>
    void Update(Action<ConsentError> onComplete);
    void ShowFormIfRequired(Action<ConsentError> onComplete);
}

public sealed record ConsentError(int Code, string Message);
