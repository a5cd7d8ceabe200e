namespace Korvo.Engine;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Plays the mix of the <see cref="Mixer"/> on the audio device. The device is opened in the background, so that a slow
/// or missing sound system does not hold up the game. Without a device, the game is silent.
/// </summary>
public sealed unsafe class Speakers : IDisposable
{
    const int Channels = 2;
    const int BitsOfFloat = 32;
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(2);

    readonly Thread _opening;

    public Speakers()
    {
        _opening = new Thread(Open) { IsBackground = true, Name = "Speakers" };
        _opening.Start();
    }

    void Open()
    {
        KeepAlsaQuiet();
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Console.Error.WriteLine("There is no sound device, so the game plays without sound.");
            return;
        }
        var stream = Raylib.LoadAudioStream(Mixer.Rate, BitsOfFloat, Channels);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
        Mixer.HasSpeakers = true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(void* buffer, uint samples) => Mixer.Mix(new Span<float>(buffer, (int)samples * Channels));

    public void Dispose()
    {
        // If the device is still being opened after this time, the background thread ends with the program.
        if (!_opening.Join(LongestWait) || !Mixer.HasSpeakers)
            return;
        Mixer.HasSpeakers = false;
        Raylib.CloseAudioDevice();
    }

    // ---- ALSA prints many errors if there is no audio device ----

    [DllImport("libasound.so.2")]
    static extern int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void SayNothing() { }

    static void KeepAlsaQuiet()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = snd_lib_error_set_handler(&SayNothing);
        }
        catch (DllNotFoundException) { }
    }
}
