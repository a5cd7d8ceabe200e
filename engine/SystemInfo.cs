namespace Korvo.Engine;

using System.Globalization;

/// <summary>
/// Information about the computer, its operating system and the installed game. Tests replace <see cref="Current"/>.
/// </summary>
public class SystemInfo
{
    const string PowerSupplyFolder = "/sys/class/power_supply";

    public static SystemInfo Current { get; set; } = new();

    /// <summary>The name of the operating system, as the game's servers expect it.</summary>
    public virtual string Platform
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return "WindowsPlayer";
            return OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";
        }
    }

    /// <summary>The display language of the operating system.</summary>
    public virtual CultureInfo Language => CultureInfo.CurrentUICulture;

    /// <summary>The path of another program that is installed in the same folder as this one.</summary>
    public static string GetExecutablePath(string program) =>
        Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? program + ".exe" : program);

    /// <summary>From 0 to 1; -1 without a battery, and always on Windows and macOS.</summary>
    public virtual float BatteryLevel =>
        int.TryParse(ReadBatteryProperty("capacity"), out int percent) ? percent / 100f : -1;

    /// <summary>True if the battery is not charging although the computer is plugged in.</summary>
    public virtual bool IsBatteryNotCharging => ReadBatteryProperty("status") == "Not charging";

    /// <summary>Whether the computer is about to run out of memory.</summary>
    public virtual bool IsMemoryLow
    {
        get
        {
            var memory = GC.GetGCMemoryInfo();
            return memory.MemoryLoadBytes > memory.HighMemoryLoadThresholdBytes;
        }
    }

    // Returns null without a battery. Also on other systems than Linux, which do not have these files.
    static string ReadBatteryProperty(string property)
    {
        if (!Directory.Exists(PowerSupplyFolder))
            return null;
        try
        {
            string battery = Directory.EnumerateDirectories(PowerSupplyFolder, "BAT*").FirstOrDefault();
            return battery == null ? null : File.ReadAllText(Path.Combine(battery, property)).Trim();
        }
        catch (IOException)
        {
            return null;
        }
    }
}
