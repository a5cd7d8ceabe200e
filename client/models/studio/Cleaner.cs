namespace Korvo.UnitAvatarMaking;

/// <summary>
/// The last stage of creating a portrait. Does nothing, because the model belongs to the requesting component.
/// </summary>
public sealed class Cleaner
{
    public void Clean(PhotoRequest request, Action onCleaned) => onCleaned();
}
