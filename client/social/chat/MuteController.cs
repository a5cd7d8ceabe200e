namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The channels and players that the player has muted. This is stored only on the device.</summary>
public sealed class MuteController
{
    readonly List<MuteData> muteDatas;

    public MuteController() => muteDatas = LoadlocalMutes();

    static string FilePath => Path.Combine(Folders.Data, "MuteData", "ChatMuteData.json");

    // If the file is damaged, loads its previous version. If there is none, starts without muted players.
    static List<MuteData> LoadlocalMutes() => SafeFile.Read(FilePath, Json.Read<List<MuteData>>) ?? [];

    public bool IsChannelMuted(ChannelTypes channelType, string channelId) =>
        FindMute(channelType, channelId) is { isChannelMuted: true };

    public bool IsMuted(ChannelTypes channelType, string channelId, int ownerId) =>
        FindMute(channelType, channelId)?.mutedIds.Contains(ownerId) ?? false;

    /// <returns>Whether the state has changed.</returns>
    [Unused]
    public bool SetChannelMuteState(ChannelTypes channelType, string channelId, bool state)
    {
        var data = FindOrAddMute(channelType, channelId);
        if (data.isChannelMuted == state)
            return false;
        data.isChannelMuted = state;
        Save();
        return true;
    }

    /// <summary>Mutes or unmutes a player in a channel.</summary>
    /// <returns>Whether the state has changed.</returns>
    public bool SetMessageMuteState(ChannelTypes channelType, string channelId, int ownerId, bool state)
    {
        var mutedIds = FindOrAddMute(channelType, channelId).mutedIds;
        if (mutedIds.Contains(ownerId) == state)
            return false;

        if (state)
            mutedIds.Add(ownerId);
        else
            mutedIds.Remove(ownerId);
        Save();
        return true;
    }

    public void Save() => FileTools.SaveFileString(FilePath, Json.Write(muteDatas));

    MuteData FindMute(ChannelTypes channelType, string channelId) =>
        muteDatas.Find(data => data.channelType == channelType && data.channelId == channelId);

    MuteData FindOrAddMute(ChannelTypes channelType, string channelId)
    {
        var data = FindMute(channelType, channelId);
        if (data == null)
        {
            data = new() { channelType = channelType, channelId = channelId };
            muteDatas.Add(data);
        }
        return data;
    }
}

/// <summary>The mute settings for one channel.</summary>
public sealed class MuteData
{
    public ChannelTypes channelType;
    public string channelId;

    [Unused]
    public bool isChannelMuted;

    public List<int> mutedIds = [];
}
