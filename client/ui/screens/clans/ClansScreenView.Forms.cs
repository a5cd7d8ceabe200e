namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using static Korvo.Const.UIEvents.UIEventsName;

// The forms for creating and editing a clan.
partial class ClansScreenView
{
    [Authored("create")]
    ClanForm _createForm;

    [Authored("edit")]
    ClanForm _editForm;

    /// <summary>The value of <see cref="CurrentMembership"/> for which the form was filled.</summary>
    (string ClanId, bool IsLeader) _formMembership;

    void PrepareForms()
    {
        // A form that was sent with empty fields waits until they are filled.
        _createForm.Prepare();
        RunWhenHidden(_createForm.StopWaiting);
        _editForm.Prepare();
        RunWhenHidden(_editForm.StopWaiting);
        ResetEditInfo();
    }

    (string ClanId, bool IsLeader) CurrentMembership =>
        (_storage.PlayerClan?.ClanId, _storage.IsShowLeaderFunctionality);

    /// <summary>Fills the form again if the player's clan has changed, or his right to lead the clan.</summary>
    void RefreshEditForm()
    {
        if (_formMembership != CurrentMembership)
            ResetEditInfo();
    }

    public void ResetEditInfo()
    {
        _formMembership = CurrentMembership; // RefreshEditForm compares it.
        if (_storage.PlayerClan is { } clan)
        {
            _editForm.Fill(
                clan.ClanName,
                clan.ClanAlias,
                clan.Language,
                clan.PrivateDescription,
                clan.PublicDescription,
                clan.FromPower,
                clan.AutoJoin
            );
            _logos.RestoreCrestToDefault(); // Selects the emblem that the clan has.
        }
        Raise(UPDATE_CLANS_UI);
    }

    /// <summary>
    /// Fills the form from the reply, because the storage may not contain the new clan yet. Otherwise the form would be
    /// empty until <see cref="RefreshEditForm"/> is called.
    /// </summary>
    void InitEditInfo(ClanPrivateData clan)
    {
        _editForm.Fill(
            clan.Name,
            clan.ShortName,
            clan.Language,
            clan.PrivateDesc,
            clan.Desc,
            clan.MinimalPower,
            clan.AutoJoin
        );
        _logos.RestoreCrestToDefault();
    }

    public void ResetCreateClanInfo()
    {
        _createForm.Clear();
        _logos.ResetCrestInfo();
        Raise(UPDATE_CLANS_UI);
    }

    public void CreateClan()
    {
        if (_createForm.MarkEmptyFields())
            return;

        var clan = _createForm.Read(_player.AccountId, _logos.FormClanHeraldicDto());
        _clans.CreateClan(clan, OnCreateClanCallback);
    }

    void OnCreateClanCallback(ClanPrivateModel reply)
    {
        if (reply.Error != ServerError.OK)
            return; // ClansController has shown the error.

        if (IsAlive && reply.ClanPrivateInfo is { } clan)
            InitEditInfo(clan);
        ShowToast("notifications.clan_created");
    }

    public void EditClan()
    {
        if (_editForm.MarkEmptyFields())
            return;

        var clan = _editForm.Read(_player.AccountId, _logos.FormClanHeraldicDto());
        _clans.EditClan(clan, _notifications.CreateSuccessToast("notifications.clan_edit"));
    }
}
