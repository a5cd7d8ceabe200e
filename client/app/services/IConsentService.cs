namespace Korvo.App;

/// <summary>The advertising service's consent form. The callbacks are always called, even after an error.</summary>
public interface IConsentService
{
    /// <summary>Checks which consent the player's country requires. The callback receives null or an error.</summary>
    void Update(Action<ConsentError> onComplete);
    void ShowFormIfRequired(Action<ConsentError> onComplete);
}

public sealed record ConsentError(int Code, string Message);
