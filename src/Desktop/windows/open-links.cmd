@echo off
rem Lets links open the game in this folder. "open-links --remove" undoes that, and deletes the name under which Windows shows reminders of the game.
set key=HKCU\Software\Classes\fernwickfair
if "%~1"=="--remove" (
    reg delete %key% /f
    reg delete HKCU\Software\Classes\AppUserModelId\FernwickFair /f
    exit /b
) 2>nul
rem Delayed: the name of the folder may contain "&".
set "game=%~dp0FernwickFair.exe"
setlocal enabledelayedexpansion
reg add %key% /ve /d "URL:Fernwick Fair" /f >nul
reg add %key% /v "URL Protocol" /d "" /f >nul
reg add %key%\shell\open\command /ve /d "\"!game!\" -link \"%%1\"" /f >nul
echo Links open Fernwick Fair now.
pause
