namespace Korvo.App;

/// <summary>The consent service for versions without advertisements, which need no consent.</summary>
public sealed class NoConsentService : IConsentService
{
    public void Update(Action<ConsentError> onComplete) => onComplete(null);

    public void ShowFormIfRequired(Action<ConsentError> onComplete) => onComplete(null);
}
