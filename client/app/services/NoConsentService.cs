namespace Korvo.App;

/// <summary>For programs that show no advertisements: there is nothing to consent to.</summary>
public sealed class NoConsentService : IConsentService
{
    public void Update(Action<ConsentError> onComplete) => onComplete(null);

    public void ShowFormIfRequired(Action<ConsentError> onComplete) => onComplete(null);
}
