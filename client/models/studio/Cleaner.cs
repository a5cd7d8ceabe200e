namespace Korvo.UnitAvatarMaking;

/// <summary>The last stage. Nothing is left to remove: the model belongs to whoever lent it.</summary>
public sealed class Cleaner
{
    public void Clean(PhotoRequest request, Action onCleaned) => onCleaned();
}
