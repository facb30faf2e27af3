namespace Fernwick;

/// Screens that play themselves, for tools that walk through the game.
public abstract partial class AUIComponent
{
    public sealed class AutoPlayData
    {
        public bool purchase;
        public int continueCount;
        public int addMoveCount;
        public bool playGrandCarnival;

        /// A carnival that has been won begins anew.
        public bool resetGrandCarnival;
        public bool playAllStarArena;

        /// Only through what greets the player.
        public bool fastLobbyProcess;
    }

    /// Does what the screen is there for. False ends the automatic play.
    protected abstract bool OnPlayAuto(AutoPlayData autoPlayData);
    protected virtual bool OnStopAuto() => true;

    public bool PlayAuto(AutoPlayData autoPlayData) => UIManager.IsDimmerEnabled() || TryAnswer(() => OnPlayAuto(autoPlayData));
    public bool StopAuto() => TryAnswer(OnStopAuto);

    bool TryAnswer(Func<bool> ask)
    {
        try
        {
            return ask();
        }
        catch (Exception e)
        {
            Log.Error("UI", $"{this}: the automatic play ended with an error.", e);
            return false;
        }
    }
}
