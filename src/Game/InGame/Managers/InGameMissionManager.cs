namespace Fernwick;

/// Counts what the missions of the player want to know of a level.
public sealed class InGameMissionManager : Component
{
    public void AddDestroyedElement(int elementID, AElement element) { }
    public void AddDestroyedElementByPowerUp(int elementID, AElement element) { }
    public void AddDestroyedAlphabet(AlphabetID alphabetID) { }
    public void AddGeneratedPowerUp(int powerUpID, AElement powerUp) { }
}
