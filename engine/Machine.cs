namespace Korvo.Engine;

using System.Globalization;

/// <summary>What the game asks about the computer it runs on. A test puts one with its own answers here.</summary>
public class Machine
{
    const string PowerSupplies = "/sys/class/power_supply";

    public static Machine Current { get; set; } = new();

    /// <summary>The operating system, by the name that the game's servers know.</summary>
    public virtual string Platform
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return "WindowsPlayer";
            return OperatingSystem.IsMacOS() ? "OSXPlayer" : "LinuxPlayer";
        }
    }

    /// <summary>The language that its user has chosen.</summary>
    public virtual CultureInfo Language => CultureInfo.CurrentUICulture;

    /// <summary>The file of a program that lies beside this one.</summary>
    public static string FileOf(string program) =>
        Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? program + ".exe" : program);

    /// <summary>From 0 to 1; -1 without a battery.</summary>
    public virtual float BatteryLevel => int.TryParse(ReadBattery("capacity"), out int percent) ? percent / 100f : -1;

    /// <summary>Plugged in, but too weakly to charge.</summary>
    public virtual bool IsBatteryNotCharging => ReadBattery("status") == "Not charging";

    /// <summary>The system begins to run out of memory.</summary>
    public virtual bool IsMemoryLow
    {
        get
        {
            var memory = GC.GetGCMemoryInfo();
            return memory.MemoryLoadBytes > memory.HighMemoryLoadThresholdBytes;
        }
    }

    // Only Linux keeps these facts in files; elsewhere the game behaves as without a battery.
    static string ReadBattery(string fact)
    {
        if (!Directory.Exists(PowerSupplies))
            return null;
        try
        {
            string battery = Directory.EnumerateDirectories(PowerSupplies, "BAT*").FirstOrDefault();
            return battery == null ? null : File.ReadAllText(Path.Combine(battery, fact)).Trim();
        }
        catch (IOException)
        {
            return null;
        }
    }
}
