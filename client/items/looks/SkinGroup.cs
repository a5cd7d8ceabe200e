namespace Korvo.Game.Skins;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>The skins for one skin slot of a piece.</summary>
public sealed class SkinGroup
{
    List<ItemSkin> _skins = [];
    string _targetVisualId;

    public ContentReference GroupIcon;

    /// <summary>A text key.</summary>
    public string GroupName;

    /// <summary>
    /// The skins that fit the appearance of the piece. Limited skins are not for sale, so they are only included if the
    /// player has them.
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
