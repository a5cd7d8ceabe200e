namespace Korvo.Game.Skins;

/// <summary>The looks that the player can give to his equipment.</summary>
public sealed class SkinStorage
{
    HashSet<string> _hidden = [];

    public bool IsHidden(string itemId) => _hidden.Contains(itemId);

    /// <summary>Without a list nothing changes.</summary>
    public void UpdateSkinItems(List<string> itemsToHide) => _hidden = itemsToHide?.ToHashSet() ?? _hidden;
}
