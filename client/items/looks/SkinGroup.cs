namespace Korvo.Game.Skins;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The skins for one slot of a piece.</summary>
public sealed class SkinGroup
{
    List<ItemSkin> _skins = [];
    string _targetVisualId;

    public ContentReference GroupIcon;

    /// <summary>A text key.</summary>
    public string GroupName;

    /// <summary>
    /// Those that the piece's look can carry; one that cannot be bought only for a player who has it.
    /// </summary>
    public List<ItemSkin> Skins =>
        string.IsNullOrEmpty(_targetVisualId)
            ? _skins
            : _skins.FindAll(skin =>
                skin.IsSkinCanByApplyedToItem(_targetVisualId)
                && (!skin.IsLimited || skin.IsSkinMakred || skin.TotalItemCount >= 1)
            );

    public void SetTargetItemVisualId(string visualId) => _targetVisualId = visualId;

    public void SetSkins(List<ItemSkin> skins) => _skins = skins;

    public void InsertSkin(int index, ItemSkin skin) => _skins.Insert(index, skin);
}
