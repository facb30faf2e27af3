using Fernwick;

namespace Game.Tests;

public class AudioTests
{
    [Fact]
    public void Sounds_and_music_are_switched_separately_and_stay_so()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var saves = new LocalSaveManager(new());
        var users = new NotesKeeper(saves);
        users.LoadNotesOrAdd("kim");
        (float, float) Volumes() => (world.Sounds.Category("SFX").Volume, world.Sounds.Category(Sounds.Music).Volume);

        AudioManager.SetEnabledSfx(false);
        Assert.Equal((0, 1), Volumes());
        AudioManager.SetBgmEnabled(false);
        AudioManager.SetEnabledSfx(true);
        Assert.Equal((1, 0), Volumes());

        var notes = new NotesKeeper(saves).LoadNotesOrAdd("kim");
        Assert.Equal((true, false), (notes.isOnSfx, notes.isOnBgm));
    }
}
