/*
 * Checks the mixer by what can be heard: tests load a small generated bank, start sounds, and let
 * RecordOutput advance the game and the mixer together in blocks of 20 milliseconds. The recorded
 * samples are then judged by their peak or by the largest jump between neighbours. The mixer is
 * static, so volumes, banks and fading sounds would carry over from one test to the next. The
 * constructor therefore lets time pass before it switches the output on, and Dispose restores the
 * volumes and switches the output off. Banks are loaded under the same name, "Test".
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class MixerTests : IDisposable
{
    readonly GameFixture _fixture = new();

    public MixerTests()
    {
        // Lets the sounds of an earlier test fade out. The reverb of some places takes two seconds.
        _fixture.Step(1, 10);
        Mixer.HasOutput = true;
    }

    /// <summary>
    /// Both volumes are reset here because they belong to the static mixer, not to the fixture, and
    /// a test that lowered them would make later ones too quiet.
    /// </summary>
    public void Dispose()
    {
        Mixer.SetVolume(Mixer.MasterGroup, 1);
        Mixer.SetVolume("vca:/MUSIC", 1);
        Mixer.HasOutput = false;
        _fixture.Dispose();
    }

    static Sound Play(string name)
    {
        var sound = Mixer.CreateSound(new(name));
        sound.Start();
        return sound;
    }

    /// <summary>Returns the samples for the speakers, left and right in turn.</summary>
    float[] RecordOutput(double seconds)
    {
        var all = new List<float>();
        // Holds 20 milliseconds: a fiftieth of the sample rate, times two speakers. At 48,000
        // samples per second, that would be 1,920 numbers.
        var output = new float[Mixer.SampleRate / 50 * 2];
        // Repeated subtraction of 0.02 leaves a tiny rounding error. Comparing with 0.001 instead
        // of 0 keeps that from adding a block, so 0.1 seconds gives exactly five.
        for (; seconds > 0.001; seconds -= 0.02)
        {
            _fixture.Step(1, 0.02);
            Mixer.FillBuffer(output);
            // AddRange copies the numbers, so the next round can reuse the same array.
            all.AddRange(output);
        }
        return [.. all];
    }

    static float GetPeak(IEnumerable<float> samples) => samples.Max(Math.Abs);

    /// <summary>
    /// Compares samples two apart because left and right alternate. The direct neighbour belongs to
    /// the other speaker.
    /// </summary>
    static float GetMaxJump(float[] samples) =>
        Enumerable.Range(2, samples.Length - 2).Max(i => Math.Abs(samples[i] - samples[i - 2]));

    [Fact]
    public void A_loop_repeats_its_recording_without_clicks()
    {
        LoadHum();

        Play("hum");
        float[] recorded = RecordOutput(0.5);

        // The recording lasts a tenth of a second, so it is heard five times.
        Assert.All(
            recorded.Chunk(recorded.Length / 5),
            tenth => Assert.Equal(TestBank.Loudness, GetPeak(tenth), 0.05f * TestBank.Loudness)
        );
        // The tone's steepest step is 0.5 * 2π / 60, about 0.052, and a tenth more is allowed. The
        // check also demands a step of at least 0.01, so silence does not pass as free of clicks.
        AssertNoClicks(recorded);
    }

    [Fact]
    public void A_loop_fades_out_without_clicks_and_can_start_again()
    {
        LoadHum();
        var hum = Play("hum");
        float[] playing = RecordOutput(0.5);

        hum.Stop(fade: true);
        // The fade takes 0.1 seconds, so the second half of this recording lies after its end.
        float[] fading = RecordOutput(0.2);
        Assert.True(hum.IsStopped);
        Assert.InRange(GetPeak(fading), 0, 1.05f * TestBank.Loudness);
        // The last 100 samples are 50 for each speaker. They must be exactly zero, not just quiet.
        Assert.Equal(0, GetPeak(fading.TakeLast(100)));
        // The two recordings are joined so that the moment at which the fade begins is checked
        // too.
        AssertNoClicks([.. playing, .. fading]);

        hum.Start();
        Assert.False(hum.IsStopped);
        Assert.Equal(TestBank.Loudness, GetPeak(RecordOutput(0.1)), 0.05f * TestBank.Loudness);
    }

    /// <summary>Loads a sound that is repeated until it is stopped, and then fades out in a tenth of a second.</summary>
    static void LoadHum() =>
        Mixer.LoadBank(
            "Test",
            TestBank.CreateBank(
                new SoundEvent
                {
                    Name = "hum",
                    Loops = true,
                    FadeSeconds = 0.1f,
                    Takes = TestBank.CreateTakes(),
                }
            )
        );

    /// <summary>In a click, two neighbouring samples differ by more than anywhere in the tone.</summary>
    static void AssertNoClicks(float[] recorded) =>
        Assert.InRange(GetMaxJump(recorded), 0.01f, TestBank.MaxStep * 1.1f);

    [Fact]
    public void Volume_mix_and_mute_affect_sounds_that_are_already_playing()
    {
        // "quiet" has no takes and makes no sound itself. While it plays, it halves the volume of
        // the group to which "music" belongs.
        Mixer.LoadBank(
            "Test",
            TestBank.CreateBank(
                new SoundEvent
                {
                    Name = "music",
                    Loops = true,
                    Groups = ["vca:/MUSIC"],
                    Takes = TestBank.CreateTakes(),
                },
                new()
                {
                    Name = "quiet",
                    GroupVolumeFactors = new() { ["vca:/MUSIC"] = 0.5f },
                }
            )
        );
        Play("music");
        // Discards one second so that a change of volume can take full effect, then measures. The
        // result is relative to the tone, so 1 means unchanged.
        float MeasureLoudness()
        {
            RecordOutput(1);
            return GetPeak(RecordOutput(0.1)) / TestBank.Loudness;
        }
        Assert.Equal(1, MeasureLoudness(), 0.06f);
        Mixer.SetVolume("vca:/MUSIC", 0.5f);
        Assert.Equal(0.5f, MeasureLoudness(), 0.03f);
        var quiet = Play("quiet");
        // The factor of the playing sound multiplies the volume that was set: 0.5 * 0.5 = 0.25.
        Assert.Equal(0.5f * 0.5f, MeasureLoudness(), 0.02f);
        // Ends the halving. Otherwise, the next result would be 0.05 instead of 0.5 * 0.2 = 0.1.
        quiet.Stop(fade: true);

        Mixer.SetVolume(Mixer.MasterGroup, 0.2f);
        Assert.Equal(0.5f * 0.2f, MeasureLoudness(), 0.01f);
        Mixer.IsMuted = true;
        Assert.Equal(0, MeasureLoudness(), 0.001f);
        Mixer.IsMuted = false;
        // Muting must not overwrite the volumes, so the loudness returns to 0.1.
        Assert.Equal(0.5f * 0.2f, MeasureLoudness(), 0.01f);
    }

    [Theory]
    [InlineData(0.02)] // The audio thread has ended the sound, but the game has not noticed it yet.
    [InlineData(0.04)]
    public void A_restarted_loop_waits_briefly_and_resumes_where_it_stopped(double pause)
    {
        // Half a second of silence, then half a second of sound.
        AdpcmCodec code = default;
        // Each byte holds two samples of four bits, so this is one second of sound.
        var codes = new byte[Mixer.SampleRate / 2];
        // The earlier sample goes into the low four bits. The encoder keeps a state between calls,
        // so the samples must be encoded in the order in which they are heard. The values climb
        // from 0 to 14,500 and start again every 30 bytes.
        for (int i = codes.Length / 2; i < codes.Length; i++)
            codes[i] = (byte)(code.EncodeSample((short)(i % 30 * 500)) | code.EncodeSample((short)(i % 30 * 500)) << 4);
        var song = new SoundEvent
        {
            Name = "song",
            Loops = true,
            ResumesAtLastPosition = true,
            StartDelay = 0.1f,
            Takes = [new(null, 1, 0, Mixer.SampleRate, false, 0, 0)],
        };
        Mixer.LoadBank("Test", SoundBank.Serialize([song], codes));
        // Without an audio device, the position does not change.
        Mixer.HasOutput = false;
        // These 0.7 seconds without output must not move the position. If they did, the restart
        // below would begin in the loud half and fail the check for silence.
        var playing = Play("song");
        RecordOutput(0.7);
        playing.Stop(fade: false);
        RecordOutput(0.04);
        Mixer.HasOutput = true;
        RecordOutput(0.02);
        playing.Start();
        // The delay of 0.1 and the silent half of 0.5 seconds make 0.6 seconds of silence. The
        // first 0.5 are checked here, and the following 0.2 reach 0.1 seconds into the tone.
        Assert.Equal(0, GetPeak(RecordOutput(0.5)), 0.01f);
        Assert.True(GetPeak(RecordOutput(0.2)) > 0.1f);
        playing.Stop(fade: false);
        RecordOutput(pause);
        Assert.True(playing.IsStopped);
        playing.Start();
        // The delay applies again, so 0.08 seconds are silent. The tone must follow within the
        // next 0.1 seconds. From the beginning of the recording, it would take another half
        // second.
        Assert.Equal(0, GetPeak(RecordOutput(0.08)));
        Assert.True(GetPeak(RecordOutput(0.1)) > 0.1f);
    }

    [Fact]
    public void Repeated_sounds_vary_and_never_start_at_the_same_time()
    {
        // Copies the take with the usual tone and changes its volume, so the measured peak tells
        // which take was played.
        SoundTake CreateTake(string label, float volume) => TestBank.CreateTakes(label)[0] with { Volume = volume };
        var hit = new SoundEvent
        {
            Name = "hit",
            MinStartInterval = 0.1f,
            Takes =
            [
                CreateTake("Impact=Wood", 0.2f),
                CreateTake("Impact=Wood", 0.4f),
                CreateTake("Impact=Flesh", 0.8f),
            ],
        };
        Mixer.LoadBank("Test", TestBank.CreateBank(hit));
        // Starts one hit for each name at the same moment and returns their common peak. Recording
        // 0.14 seconds outlasts both the tone and the minimum interval of 0.1, so calls do not
        // disturb each other. A hit that is refused must not use up a turn: after "Wood" twice at
        // once, the next take is the one with 0.4.
        float PlayHit(params string[] armours)
        {
            foreach (string armour in armours)
            {
                var sound = Mixer.CreateSound(new("hit"));
                // The parameter name and value together match a label such as "Impact=Wood". They
                // are set before the start, when the take is chosen.
                sound.SetParameter("Impact", armour);
                sound.Start();
            }
            return GetPeak(RecordOutput(0.14)) / TestBank.Loudness;
        }

        // The second hit comes too soon after the first. Together, both would be louder.
        Assert.Equal(0.2f, PlayHit("Wood", "Wood"), 0.02f);

        // The takes for wood are played in turn.
        Assert.Equal(0.4f, PlayHit("Wood"), 0.02f);
        Assert.Equal(0.8f, PlayHit("Flesh"), 0.05f);
        // Wood has had 0.2 and 0.4, so its turn returns to 0.2. The flesh hit in between has not
        // changed that.
        Assert.Equal(0.2f, PlayHit("Wood"), 0.02f);
    }

    [Fact]
    public void A_positioned_sound_is_heard_from_its_direction_and_distance()
    {
        Mixer.LoadBank(
            "Test",
            TestBank.CreateBank(
                new SoundEvent
                {
                    Name = "hammer",
                    Loops = true,
                    MinDistance = 5,
                    MaxDistance = 25,
                    Takes = TestBank.CreateTakes(),
                }
            )
        );
        var smith = new SceneObject("smith").Transform;
        Mixer.Listener = new SceneObject("ears").Transform;
        var hammer = Mixer.CreateSound(new("hammer"));
        hammer.Follow(smith);
        hammer.Start();
        (float Left, float Right) MeasureAt(float x)
        {
            // Moves the source along the listener's right, so a negative x puts it on the left.
            // The sound follows the transform and needs no new start.
            smith.Position = Mixer.Listener.Position + x * Mixer.Listener.Right;
            // Gives the mixer a second to reach the new direction and distance before the
            // measurement.
            RecordOutput(1);
            var recorded = RecordOutput(0.1);
            // Even indexes are the left speaker, odd ones the right.
            return (GetPeak(recorded.Where((_, i) => i % 2 == 0)), GetPeak(recorded.Where((_, i) => i % 2 == 1)));
        }
        var (left, right) = MeasureAt(0);
        Assert.Equal(left, right, 0.001f);
        var near = MeasureAt(8);
        Assert.True(near.Right > near.Left * 2, $"{near}");
        var far = MeasureAt(16);
        Assert.True(far.Right < near.Right, $"{near} {far}");
        Assert.True(MeasureAt(-16).Left > MeasureAt(-16).Right);
        // 30 is beyond the maximum distance of 25, where nothing may be heard. The earlier 8 and
        // 16 lie between the two limits.
        Assert.Equal(0, MeasureAt(30).Right, 0.001f);
    }

    [Theory]
    [InlineData(3, 0.9999f)] // Together, they would reach 1.5. If the mixer cut that off, the peak would be exactly 1.
    [InlineData(100, 1)]
    public void Many_loud_sounds_together_do_not_clip(int count, float maxPeak)
    {
        // The numbers become strings, which selects the overload that creates one sound for each
        // name.
        Mixer.LoadBank("Test", TestBank.CreateBank([.. Enumerable.Range(0, count).Select(i => "" + i)]));

        for (int i = 0; i < count; i++)
            Play("" + i);

        // The lower limit of 0.9 rules out a mixer that avoids clipping by making everything
        // quiet. The 0.08 seconds end before the tone does.
        Assert.InRange(GetPeak(RecordOutput(0.08)), 0.9f, maxPeak);
    }

    [Fact]
    public void Without_an_audio_device_sounds_still_start_and_end_on_time()
    {
        Mixer.HasOutput = false;
        Mixer.LoadBank(
            "Test",
            TestBank.CreateBank(
                new SoundEvent { Name = "blow", Takes = TestBank.CreateTakes() },
                new SoundEvent
                {
                    Name = "hum",
                    Loops = true,
                    FadeSeconds = 0.2f,
                    Takes = TestBank.CreateTakes(),
                }
            )
        );
        var blow = Play("blow");
        var hum = Play("hum");
        // The output stays silent, yet "blow" must still count as playing, because 0.08 of its 0.1
        // seconds have passed. After another 0.1, it has ended.
        Assert.Equal(0, GetPeak(RecordOutput(0.08)));
        Assert.False(blow.IsStopped);
        RecordOutput(0.1);
        Assert.True(blow.IsStopped);
        Assert.False(hum.IsStopped);
        hum.Stop(fade: true);
        RecordOutput(0.1);
        // Half of the fade of 0.2 seconds has passed. The sound counts as stopped when the fade is
        // over, not when Stop is called.
        Assert.False(hum.IsStopped);
        RecordOutput(0.2);
        Assert.True(hum.IsStopped);

        hum.Start();
        Mixer.UnloadBank("Test");
        Assert.False(hum.IsValid);
        Assert.Null(Mixer.CreateSound(new("hum")));
        // Starting a sound whose bank is gone must neither throw nor play anything.
        hum.Start();
        RecordOutput(0.1);
        Assert.True(hum.IsStopped);
    }

    [Fact]
    public void Damaged_sound_banks_are_rejected()
    {
        byte[] good = TestBank.CreateBank("click");
        // Bytes 4 to 7 are the length of the list of sounds.
        byte[][] damaged =
        [
            [],
            [1, 2, 3],
            good[..20],
            good[..^1],
            [.. good[..4], 0xFF, 0xFF, 0xFF, 0xFF, .. good[8..]], // -1
            [.. good[..4], 0x7F, 0xFF, 0xFF, 0xFF, .. good[8..]], // the largest number
            TestBank.CreateBank(
                new SoundEvent { Name = "click", Takes = [TestBank.CreateTakes()[0] with { Length = int.MaxValue }] }
            ),
        ];
        // The cases are data cut off at several places, a negative and a huge count of sounds, and
        // a take that claims more samples than the bank has.
        foreach (var bytes in damaged)
        {
            var error = Assert.Throws<ContentException>(() => Mixer.LoadBank("Test", bytes));
            Assert.Contains("\"Test\" is damaged", error.Message);
        }
        // A rejected bank must leave none of its sounds behind, even where the list itself was
        // readable.
        Assert.Null(Mixer.CreateSound(new("click")));
    }
}
