namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Game.DTO;
using Korvo.Settings;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// All portraits and frames (in some names, borders). Also contains which ones the player owns, and which ones are
/// selected but not confirmed yet.
/// </summary>
[DataRoot("AvatarStorage")]
public sealed class AvatarStorage
{
    public const string DEFAULT_AVATAR = "DEFAULT_AVATAR";
    public const string DEFAULT_BORDER = "frame_default";

    readonly List<AvatarContent> _allFrames = [];
    readonly UIMessenger _uIMessenger;

    public AvatarStorage(SpecialReactiveProperty<AvatarConfig> config, UIMessenger uIMessenger)
    {
        _uIMessenger = uIMessenger;
        config.Subscribe(ReadConfig);
    }

    /// <summary>All portraits, also those that the player does not own.</summary>
    public List<AvatarContent> AvailableAvatars { get; } = [];
    public string SelectedAvatarId { get; private set; }
    public string SelectedAvatarBorderId { get; private set; }

    /// <summary>All frames except the default one, also those that the player does not own.</summary>
    public List<AvatarContent> AvailableFrames => _allFrames.FindAll(frame => !frame.IsDefault);

    /// <summary>The big icon. Lists show the smaller one.</summary>
    public string SelectedAvatarIcon => GetBigAvatarIcon(SelectedAvatarId);
    public string SelectedAvatarBorderIcon => GetBorderIcon(SelectedAvatarBorderId);

    public AvatarContent GetAvatarContent(string id) => AvailableAvatars.Find(avatar => avatar.Id == id);

    public AvatarContent GetBorderContent(string id) => _allFrames.Find(frame => frame.Id == id);

    public string GetAvatarIcon(string avatarId) => GetAvatarOrDefault(avatarId)?.AvatarIcon ?? "";

    public string GetBigAvatarIcon(string avatarId) => GetAvatarOrDefault(avatarId)?.BigAvatarIcon ?? "";

    public string GetBorderIcon(string frameId) =>
        (GetBorderContent(frameId) ?? GetBorderContent(DEFAULT_BORDER))?.BigAvatarIcon ?? "";

    public void SelectAvatar(string id) => SelectedAvatarId = GetAvatarContent(id)?.Id ?? DEFAULT_AVATAR;

    public void SelectBorder(string id) => SelectedAvatarBorderId = GetBorderContent(id)?.Id ?? DEFAULT_BORDER;

    public void UpdateData(AccountAvatarData data)
    {
        foreach (var dto in data.Avatars ?? [])
            GetAvatarContent(dto.Id)?.UpdateState(dto);

        var frames = AvailableFrames; // The default frame has no state.
        foreach (var dto in data.Frames ?? [])
            frames.Find(frame => frame.Id == dto.Id)?.UpdateState(dto);

        SortAvatarsAndFrames();
        _uIMessenger.Raise(AVATARS_UPDATED);
    }

    AvatarContent GetAvatarOrDefault(string id) => GetAvatarContent(id) ?? GetAvatarContent(DEFAULT_AVATAR);

    // The config is loaded before the login, so there are no states yet that could get lost.
    void ReadConfig(AvatarConfig config)
    {
        if (config == null)
            return;
        ReplaceContents(AvailableAvatars, config.Avatars);
        ReplaceContents(_allFrames, config.Frames);
        SortAvatarsAndFrames();
    }

    static void ReplaceContents(List<AvatarContent> contents, List<AvatarReffernce> references)
    {
        contents.Clear();
        contents.AddRange(
            references.Where(reference => !reference.IsHidden).Select(reference => new AvatarContent(reference))
        );
    }

    void SortAvatarsAndFrames()
    {
        AvailableAvatars.Sort();
        _allFrames.Sort();
    }
}
